#pragma once

#include "gameplay/records/LevelData.h"

#include <string_view>

namespace services {

/// A level's difficulty as players and events know it: one step above its own, which players like to hear.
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
