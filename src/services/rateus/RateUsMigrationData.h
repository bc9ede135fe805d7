#pragma once

#include "engine/data/Fields.h"

#include <cstdint>
#include <vector>

namespace services {

/// What a game knows that asked for ratings by itself before this module did. Its counters mean what those in
/// `RateUsData` do.
struct RateUsMigrationData {
    void Fields(engine::Visitor& visit);

    std::int32_t SuccessCounter = 0;
    std::int32_t ActualImpressionIndex = 0;
    std::int32_t LastShowSuccess = 0;
    std::vector<std::int32_t> FailedCounter;
    std::int64_t TimeAfterShowingRate = 0;
    bool AlreadyRated = false;
};

}  // namespace services
