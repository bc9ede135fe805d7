#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace tools {

/// The instrument of a note: wood, glass … Synth.cpp has the table of all instruments.
struct Body;
const Body* FindBody(std::string_view name);  // null if there is no such instrument

struct Note {
    const Body* On = nullptr;
    int Key = 69;      // 69 is A4, 440 Hz; 12 to the octave
    int Start = 0;     // milliseconds from the beginning of the sound
    float Fading = 1;  // multiplies the instrument's own fading time
    float Level = 0;   // decibels
};

/// A sound or a piece of music: its notes, and the loudness that it must have.
struct Score {
    std::string Name;
    int Length = 0;  // length of the whole sound in milliseconds
    float Peak = 0;  // the loudest sample, in decibels below the maximum
    std::vector<Note> Notes;
};

constexpr int SoundRate = 48'000;

/// Renders a score into one channel, from -1 to 1.
std::vector<float> Render(const Score& score);

}  // namespace tools
