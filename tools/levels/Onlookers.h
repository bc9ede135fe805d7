#pragma once

#include "engine/base/Math.h"
#include "gameplay/records/LevelData.h"

#include <array>

namespace tools {

/// A device as fingers know it.
struct TouchScreen {
    const char* Device;  // of engine::DeviceProfiles()
    engine::Vec2 Open;   // units that the game leaves free for the field
};
constexpr std::array Screens{
    TouchScreen{"phone", {375, 480}},
    TouchScreen{"narrow", {320, 321}},
    TouchScreen{"tablet", {620, 885}},
};

/// How a level goes for people with eyes and fingers. Measures counts what there is to search; this tells
/// what they get wrong. The longer a way is, the more easily it is misread, and the closer the lines, the
/// more often a finger lands on the next one.
struct Outlook {
    double Looks = 0;     // at heads, until the field is empty
    double Mistakes = 0;  // blocked arrows that were taken for free ones
    double Chance = 0;    // of a first try that isn't lost
    double Lures = 0;     // arrows that look free at some time, and aren't
};
using Slips = std::array<double, Screens.size()>;
constexpr double MostSlips = 0.14;  // a level that loses more is unfair

/// Nobody plays a level that can't be finished.
Outlook WatchPeoplePlay(const gameplay::LevelData& level);
/// What the game calls a level follows from how many people lose it at their first try.
gameplay::LevelDifficulty Classify(const gameplay::LevelData& level);
/// The share of tries that fingers alone lose, though no eye errs and nobody zooms. Shares near the limit are
/// counted more exactly than others.
Slips LostBySlips(const gameplay::LevelData& level);

}  // namespace tools
