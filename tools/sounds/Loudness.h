#pragma once

#include <span>

namespace tools {

/// What of a sound reaches the ear: all of it, or what a phone's small speaker has.
enum class Listener { Room, Phone };

/// How loud a sound of one channel is to the ear, in LUFS: by ITU-R BS.1770, from two equal speakers.
struct Loudness {
    double Loudest;  // 0.4 s of it: what short sounds are compared by
    double Whole;    // without its pauses: for music
};
Loudness LoudnessOf(std::span<const float> samples, Listener listener = Listener::Room);

}  // namespace tools
