#pragma once

#include "engine/base/EnumNames.h"
#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/base/Ref.h"

#include <functional>
#include <string>

namespace platform {

/// The states of an interstitial or a rewarded video. The last report of each show is `closed`.
enum class AdState { noads, showing, shown, cached, clicked, completed, closed, idle };
engine::AsWritten Names(AdState);

/// The makers' own advertising for their other games.
enum class CrossPromoState { noAds, showing, shown, closed };
engine::AsWritten Names(CrossPromoState);

/// The kinds of ads that can be switched on and off.
enum class AdKind { Banner, Interstitial, Rewarded, CrossPromo };

enum class QuellBannerPosition { bottom, top };

using AdCallback = std::function<void(AdState)>;
using CrossPromoCallback = std::function<void(CrossPromoState)>;

/// Advertising: full-screen ads at named placements, a banner, and a switch for each kind, which is off at
/// first. A refused show calls its callback with `noads` at once. An accepted show reports every state up to
/// `closed`.
class IAdsManager {
public:
    virtual ~IAdsManager() = default;

    virtual bool IsInterstitialReady(const std::string& placement) const = 0;
    virtual void ShowInterstitial(const std::string& placement, AdCallback callback) = 0;
    virtual bool ShowInterstitial(const std::string& placement) = 0;  // returns whether it was accepted
    virtual bool IsInterstitialShown() const = 0;
    /// Shows an interstitial. The callback is called once, when the ad is closed or if there is none.
    void After(const std::string& placement, const engine::Tracked& owner, std::function<void()> next);

    virtual bool IsRewardedReady(const std::string& placement) const = 0;
    virtual void ShowRewardedVideo(const std::string& placement, AdCallback callback) = 0;
    virtual bool ShowRewardedVideo(const std::string& placement) = 0;
    virtual bool IsRewardedShown() const = 0;

    virtual void ShowCrossPromo(CrossPromoCallback callback) = 0;
    virtual bool ShowCrossPromo() = 0;
    virtual bool IsCrossPromoShown() const = 0;

    /// Shows the banner at this distance from the edge of the screen, in pixels. Without a distance, the safe
    /// area decides. If the ads aren't ready yet, the banner comes when they are.
    virtual void ShowBanner(QuellBannerPosition position, const std::string& placement) = 0;
    virtual void ShowBanner(QuellBannerPosition position, const std::string& placement, int insetPx) = 0;
    virtual void HideBanner() = 0;
    virtual bool IsBannerShown() const = 0;
    virtual int GetBannerHeight() const = 0;  // pixels
    /// The room for the banner: shares of the screen, from its top left corner.
    virtual void SetBannerNormalizedRect(const engine::Box& area) = 0;
    virtual void SetSafeAreaBannerEnabled(bool isEnabled) = 0;

    virtual bool IsEnabled(AdKind kind) const = 0;
    virtual void SetIsEnabled(AdKind kind, bool value) = 0;

    // Reports the player's progress to the ads plugin.
    virtual void SetLevelAttempt(int attempt) = 0;
    virtual void TrackUserAction() = 0;
    virtual void SetAdFreeMark(bool value) = 0;  // whether this player has no ads
    virtual void ShowMaxMediationDebugger() = 0;

    // Each event is raised before the callback of the same ad is called.
    engine::Event<AdState> InterstitialStateChanged;
    engine::Event<AdState> RewardedStateChanged;
    engine::Event<CrossPromoState> CrossPromoStateChanged;
    engine::Event<bool> BannerShowHideCall;
};

}  // namespace platform
