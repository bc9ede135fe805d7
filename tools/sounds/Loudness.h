#pragma once

#include <span>

namespace tools {

/// The frequencies that reach the ear: all of them, or those that a phone's small speaker can play.
enum class Listener { Room, Phone };

/// The loudness of a sound with one channel, in LUFS: by ITU-R BS.1770, for two equal speakers.
struct Loudness {
    double Loudest;  // the loudness of the loudest 0.4 s, to compare short sounds
    double Whole;    // the average loudness without pauses, for music
};
Loudness LoudnessOf(std::span<const float> samples, Listener listener = Listener::Room);

}  // namespace tools
