#pragma once

#include "core/serializer/StoredForm.h"
#include "engine/data/Fields.h"

#include <cstdint>
#include <string>
#include <vector>

namespace services {

/// The saved data about ratings. If an older version of the game asked without this service, its counts come
/// as a `RateUsMigrationData`.
struct RateUsData {
    void Fields(engine::Visitor& visit);

    std::int32_t SuccessCounter = 0;  // levels won
    bool IsAlreadyRated = false;
    std::int32_t ActualImpressionIndex = 0;  // how many planned questions the player was asked
    std::int32_t LastShowSuccess = 0;        // levels won until the last planned question
    /// Lost attempts: at the present level, at the level won last, and at the levels before it.
    std::vector<std::int32_t> RateLevelFail;
    std::int64_t TimeAfterShowingRate =
        0;  // the time of the last question: ticks of UTC with the highest bit set; 0: never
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
