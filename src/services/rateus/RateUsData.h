#pragma once

#include "core/serializer/StoredForm.h"
#include "engine/data/Fields.h"

#include <cstdint>
#include <string>
#include <vector>

namespace services {

/// What the game remembers about asking for a rating. A game that has asked by itself until now ships what it
/// has counted as a `RateUsMigrationData`.
struct RateUsData {
    void Fields(engine::Visitor& visit);

    std::int32_t SuccessCounter = 0;  // levels won
    bool IsAlreadyRated = false;
    std::int32_t ActualImpressionIndex = 0;  // how many of the planned questions were asked
    std::int32_t LastShowSuccess = 0;        // levels won when it asked last
    /// Lost tries: of the level being played, of the one won last, of those before it.
    std::vector<std::int32_t> RateLevelFail;
    std::int64_t TimeAfterShowingRate =
        0;  // when it asked last: ticks of UTC with the highest bit set; 0: never
    std::string PreferredLanguageCode;
};

}  // namespace services

template <>
inline constexpr auto core::StoredForm<services::RateUsData> = core::Record({.Container = 1, .Class = 1},
    core::Stored(1, &services::RateUsData::SuccessCounter),
    core::Stored(2, &services::RateUsData::IsAlreadyRated),
    core::Stored(3, &services::RateUsData::ActualImpressionIndex),
    core::Stored(4, &services::RateUsData::LastShowSuccess),
    core::StoredArray(5, &services::RateUsData::RateLevelFail),
    core::Stored(6, &services::RateUsData::TimeAfterShowingRate),
    core::Stored(7, &services::RateUsData::PreferredLanguageCode));
