#pragma once

#include <vector>

namespace tools {

/// What a note is struck on.
enum class Body { Wood, Glass };

struct Note {
    Body On = Body::Wood;
    int Key = 69;      // 69 is A4, 440 Hz; 12 to the octave
    int Start = 0;     // milliseconds
    float Fading = 1;  // times the body's own fading time
};

/// One of the game's sounds: notes, and what it must measure in the end.
struct Recipe {
    const char* Name;
    int Length;  // milliseconds
    float Peak;  // decibels below full
    std::vector<Note> Notes;
    float Glide = 0;  // level of a sine that rises by an octave from the first note's pitch
};

constexpr int SoundRate = 48'000;

/// Renders a recipe: one channel, -1 to 1.
std::vector<float> Render(const Recipe& recipe);

}  // namespace tools
