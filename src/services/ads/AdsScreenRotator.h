#pragma once

#include "platform/ads/IAdsScreenRotator.h"

namespace services {

/// While a full-screen ad is open the screen may stand as the ad wants it; then as the game does again.
class AdsScreenRotator final : public platform::IAdsScreenRotator {
public:
    void BeforeShowCall() override;
    void OnAdsStateChanged(platform::AdState state) override;
};

}  // namespace services
