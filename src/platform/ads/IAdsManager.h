#pragma once

#include "engine/base/EnumNames.h"
#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/base/Ref.h"

#include <functional>
#include <string>

namespace platform {

/// What happens to an interstitial or a rewarded video. The last report of each show is `closed`.
enum class AdState { noads, showing, shown, cached, clicked, completed, closed, idle };
engine::AsWritten Names(AdState);

/// The makers' own advertising for their other games.
enum class CrossPromoState { noAds, showing, shown, closed };
engine::AsWritten Names(CrossPromoState);

/// Each can be switched on and off.
enum class AdKind { Banner, Interstitial, Rewarded, CrossPromo };

enum class QuellBannerPosition { bottom, top };

using AdCallback = std::function<void(AdState)>;
using CrossPromoCallback = std::function<void(CrossPromoState)>;

/// Advertising: full-screen ads at named placements, one banner, and a switch for each kind, off at first.
/// A refused show answers its callback with `noads` at once; an accepted one with every state up to `closed`.
class IAdsManager {
public:
    virtual ~IAdsManager() = default;

    virtual bool IsInterstitialReady(const std::string& placement) const = 0;
    virtual void ShowInterstitial(const std::string& placement, AdCallback callback) = 0;
    virtual bool ShowInterstitial(const std::string& placement) = 0;  // whether it was accepted
    virtual bool IsInterstitialShown() const = 0;
    /// The game goes on behind an interstitial: once, when it is over or there is none.
    void After(const std::string& placement, const engine::Tracked& owner, std::function<void()> next);

    virtual bool IsRewardedReady(const std::string& placement) const = 0;
    virtual void ShowRewardedVideo(const std::string& placement, AdCallback callback) = 0;
    virtual bool ShowRewardedVideo(const std::string& placement) = 0;
    virtual bool IsRewardedShown() const = 0;

    virtual void ShowCrossPromo(CrossPromoCallback callback) = 0;
    virtual bool ShowCrossPromo() = 0;
    virtual bool IsCrossPromoShown() const = 0;

    /// With the inset in pixels from the edge, or the one that the safe area asks for. Before the ads are
    /// ready the last call is kept and follows then.
    virtual void ShowBanner(QuellBannerPosition position, const std::string& placement) = 0;
    virtual void ShowBanner(QuellBannerPosition position, const std::string& placement, int insetPx) = 0;
    virtual void HideBanner() = 0;
    virtual bool IsBannerShown() const = 0;
    virtual int GetBannerHeight() const = 0;  // pixels
    /// Where the banner should fit in: parts of the screen, from its top left corner.
    virtual void SetBannerNormalizedRect(const engine::Box& area) = 0;
    virtual void SetSafeAreaBannerEnabled(bool isEnabled) = 0;

    virtual bool IsEnabled(AdKind kind) const = 0;
    virtual void SetIsEnabled(AdKind kind, bool value) = 0;

    // For the makers of the ads: how the player is doing.
    virtual void SetLevelAttempt(int attempt) = 0;
    virtual void TrackUserAction() = 0;
    virtual void SetAdFreeMark(bool value) = 0;  // whether this player has done away with ads
    virtual void ShowMaxMediationDebugger() = 0;

    // Each is raised before the show's own callback.
    engine::Event<AdState> InterstitialStateChanged;
    engine::Event<AdState> RewardedStateChanged;
    engine::Event<CrossPromoState> CrossPromoStateChanged;
    engine::Event<bool> BannerShowHideCall;
};

}  // namespace platform
