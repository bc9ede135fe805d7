#pragma once

#include "engine/base/EnumNames.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace gameplay {

/// The group to which a level belongs. Each feature with its own levels adds one, by its `ModeFacts`.
enum class GameMode : std::int32_t {
    Default = 0,  // the main sequence of levels
    Tutorial = 1,
};

/// The names of a mode in stored files, settings and analytics. They are needed even when the feature isn't
/// there. Each feature has them as a constant and adds them in its RegisterTypes():
///   constexpr ModeFacts Mode{GameMode{2}, "DailyChallenge", "dailychallenge", "daily"};
///   gameplay::AddMode(Mode);
struct ModeFacts {
    GameMode Value;  // also stored in profiles
    std::string_view Name;
    std::string_view SaveFolder;  // the folder of its levels' saves; empty: its levels have no saves
    std::string_view LogName;

    constexpr operator GameMode() const { return Value; }
};

/// Throws if another mode has this number.
void AddMode(const ModeFacts& mode);
/// All added modes, and the game's own two.
const std::vector<ModeFacts>& Names(GameMode);
const ModeFacts* FactsOf(GameMode mode);

}  // namespace gameplay
