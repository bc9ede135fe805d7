#pragma once

#include "engine/base/Math.h"
#include "gameplay/records/LevelData.h"

#include <array>

namespace tools {

/// A device on which simulated people play.
struct TouchScreen {
    const char* Device;  // the name in engine::DeviceProfiles()
    const char* Name;    // what people call it
    engine::Vec2 Open;   // the room for the field, in units
};
constexpr std::array Screens{
    TouchScreen{"phone", "phone", {375, 498}},
    TouchScreen{"narrow", "narrow phone", {320, 321}},
    TouchScreen{"tablet", "tablet", {620, 889}},
};

/// The results of simulated people who play a level with eyes and fingers. `Measures` counts how much there
/// is to search; this counts mistakes. A long way is misread more often, and on a dense field a finger hits
/// the wrong arrow more often.
struct Outlook {
    double Looks = 0;     // how often people look at an arrow's head until the field is empty
    double Mistakes = 0;  // blocked arrows that were tapped as if they were free
    double Chance = 0;    // the chance to win at the first attempt
    double Lures = 0;     // the number of arrows that look free at some time but are blocked
};
using Slips = std::array<double, Screens.size()>;
constexpr double MostSlips = 0.14;  // the largest fair share of attempts that fingers alone lose

/// Simulates people who play the level, which must be solvable.
Outlook WatchPeoplePlay(const gameplay::LevelData& level);
/// The word that the game uses for the difficulty. It follows from how many people lose the level at their
/// first attempt.
gameplay::LevelDifficulty Classify(const gameplay::LevelData& level);
/// The share of attempts that are lost by fingers alone, without a mistake of the eyes and without zooming.
/// It is most exact near `MostSlips`.
Slips LostBySlips(const gameplay::LevelData& level);

}  // namespace tools
