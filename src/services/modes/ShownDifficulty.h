#pragma once

#include "gameplay/records/LevelData.h"

#include <string_view>

namespace services {

/// The difficulty in texts for players and in analytics: one step above the level's own, because players like
/// that.
constexpr std::string_view ShownDifficulty(gameplay::LevelDifficulty difficulty) {
    using enum gameplay::LevelDifficulty;
    switch (difficulty) {
    case Medium:
        return "hard";
    case Hard:
        return "expert";
    case Expert:
        return "master";
    default:
        return "normal";
    }
}

}  // namespace services
