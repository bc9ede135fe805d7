#pragma once

#include "platform/ads/IAdsManager.h"

namespace platform {

/// Lets full-screen ads turn the screen, even where the game keeps its orientation.
class IAdsScreenRotator {
public:
    virtual ~IAdsScreenRotator() = default;
    /// Called before an interstitial or a rewarded video is requested.
    virtual void BeforeShowCall() = 0;
    /// Called with each state of the ad before the game gets it, and with `noads` if the ad was refused.
    virtual void OnAdsStateChanged(AdState state) = 0;
};

}  // namespace platform
