#pragma once

#include "engine/base/EnumNames.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace gameplay {

/// What a level belongs to. Each feature with levels of its own has a further one: its `ModeFacts` say which.
enum class GameMode : std::int32_t {
    Default = 0,  // the main sequence of levels
    Tutorial = 1,
};

/// What stored files, settings and the log know of a mode, also when its feature isn't there. The feature has
/// them as a constant, and adds them in its RegisterTypes():
///   constexpr ModeFacts Mode{GameMode{2}, "DailyChallenge", "dailychallenge", "daily"};
///   gameplay::AddMode(Mode);
struct ModeFacts {
    GameMode Value;  // stored in profiles
    std::string_view Name;
    std::string_view SaveFolder;  // of its levels. None: they aren't saved one by one
    std::string_view LogName;

    constexpr operator GameMode() const { return Value; }
};

/// Throws when another one has its number.
void AddMode(const ModeFacts& mode);
/// All that have been added, and the game's own two.
const std::vector<ModeFacts>& Names(GameMode);
const ModeFacts* FactsOf(GameMode mode);

}  // namespace gameplay
