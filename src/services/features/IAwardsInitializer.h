#pragma once

#include "core/container/VInitializeBase.h"

namespace services {

/// Trophies and cups, as the game sees them.
class IAwardsInitializer : public core::VInitializeBase {
public:
    virtual bool IsAwardsFeatureEnabled() const = 0;
    virtual int GetTotalUnwatched() const = 0;
    engine::Event<int> UnwatchedCountChanged;
};

}  // namespace services
