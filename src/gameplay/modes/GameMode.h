#pragma once

#include "engine/base/EnumNames.h"

#include <array>
#include <cstdint>

namespace gameplay {

/// What a level belongs to. The numbers are stored in profiles.
enum class GameMode : std::int32_t {
    Default = 0,  // the main sequence of levels
    Tutorial = 1,
    DailyChallenge = 2,
    CorePreparation = 3,
    CorePostcards = 4,
    CoreMapsSimple = 5,
};
constexpr auto Names(GameMode) {
    using engine::Named;
    return std::array{
        Named{GameMode::Default, "Default"},
        Named{GameMode::Tutorial, "Tutorial"},
        Named{GameMode::DailyChallenge, "DailyChallenge"},
        Named{GameMode::CorePreparation, "CorePreparation"},
        Named{GameMode::CorePostcards, "CorePostcards"},
        Named{GameMode::CoreMapsSimple, "CoreMapsSimple"},
    };
}

}  // namespace gameplay
