#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace tools {

/// What a note is struck on: wood, glass … The table of all stands in Synth.cpp.
struct Body;
const Body* FindBody(std::string_view name);  // none if nothing is called so

struct Note {
    const Body* On = nullptr;
    int Key = 69;      // 69 is A4, 440 Hz; 12 to the octave
    int Start = 0;     // milliseconds
    float Fading = 1;  // times the body's own fading time
    float Level = 0;   // decibels
};

/// A sound or a piece of music: notes, and what it must measure in the end.
struct Score {
    std::string Name;
    int Length = 0;  // milliseconds
    float Peak = 0;  // decibels below full
    std::vector<Note> Notes;
};

constexpr int SoundRate = 48'000;

/// Renders a score: one channel, -1 to 1.
std::vector<float> Render(const Score& score);

}  // namespace tools
