#pragma once

#include "platform/ads/IAdsManager.h"

namespace platform {

/// Lets full-screen ads turn the screen where the game itself holds it still.
class IAdsScreenRotator {
public:
    virtual ~IAdsScreenRotator() = default;
    /// An interstitial or a rewarded video is about to be asked for.
    virtual void BeforeShowCall() = 0;
    /// What became of it, before the game hears it; also `noads` when it was refused.
    virtual void OnAdsStateChanged(AdState state) = 0;
};

}  // namespace platform
