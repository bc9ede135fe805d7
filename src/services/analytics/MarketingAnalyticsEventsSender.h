#pragma once

#include "engine/base/Ref.h"

namespace gameplay {
class GameProfileManager;
}

namespace services {

/// Reports when the player has won a certain number of levels, such as 10, 20 or 50.
class MarketingAnalyticsEventsSender final : public engine::Tracked {
public:
    explicit MarketingAnalyticsEventsSender(gameplay::GameProfileManager& profile);
};

}  // namespace services
