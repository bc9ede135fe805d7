#pragma once

#include "core/container/Service.h"

#include <cstdint>

namespace platform {
class IConfigController;
}

namespace services {

/// When an interstitial may interrupt a level, and which ads restart the count of played seconds.
struct OnProgressInterShowSettings {
    std::int32_t ShowInterval = 180;  // seconds of play
    bool AllIntersAffectsInterval = true;
    bool RewardedAffectsInterval = true;
    bool CrossPromoAffectsInterval = true;

    bool operator==(const OnProgressInterShowSettings&) const = default;
};

class OnProgressInterShowSettingsProvider final : public core::Service<platform::IConfigController> {
public:
    const OnProgressInterShowSettings& ActiveSettings() const { return _activeSettings; }
    /// Uses the remote settings if they are complete.
    void UpdateSettings();
    engine::Event<const OnProgressInterShowSettings&> SettingsUpdated;

private:
    void Start(platform::IConfigController& config) override {
        _config = &config;
        SetInitialized();
    }

    const platform::IConfigController* _config = nullptr;
    OnProgressInterShowSettings _activeSettings;
};

}  // namespace services
