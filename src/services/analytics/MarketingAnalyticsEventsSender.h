#pragma once

#include "engine/base/Ref.h"

namespace gameplay {
class GameProfileManager;
}

namespace services {

/// Reports how many levels a player has won, at round numbers.
class MarketingAnalyticsEventsSender final : public engine::Tracked {
public:
    explicit MarketingAnalyticsEventsSender(gameplay::GameProfileManager& profile);
};

}  // namespace services
