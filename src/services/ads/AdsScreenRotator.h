#pragma once

#include "platform/ads/IAdsScreenRotator.h"

namespace services {

/// Lets a full-screen ad turn the screen. After the ad the game's own orientation is back.
class AdsScreenRotator final : public platform::IAdsScreenRotator {
public:
    void BeforeShowCall() override;
    void OnAdsStateChanged(platform::AdState state) override;
};

}  // namespace services
