#pragma once

#include "core/container/VInitializeBase.h"
#include "engine/tween/Tween.h"
#include "platform/ads/IAdsManager.h"
#include "platform/ads/IAdsScreenRotator.h"

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <utility>

namespace platform {

/// Shows one full-screen ad at a time: while an ad with a callback is open, other ads are refused. Calls for
/// the banner and for switching ads on may come before the plugin is ready, and take effect then. Every
/// accepted ad ends: if the plugin stops reporting, the ad counts as closed, because the game waits for it.
class AdsManager : public core::VInitializeBase, public IAdsManager {
public:
    explicit AdsManager(std::unique_ptr<IAdsScreenRotator> screenRotator = {})
        : _screenRotator(std::move(screenRotator)) {}

    bool IsInterstitialReady(const std::string& placement) const override;
    void ShowInterstitial(const std::string& placement, AdCallback callback) override;
    bool ShowInterstitial(const std::string& placement) override;
    bool IsInterstitialShown() const override { return _interstitial.IsShown; }

    bool IsRewardedReady(const std::string& placement) const override;
    void ShowRewardedVideo(const std::string& placement, AdCallback callback) override;
    bool ShowRewardedVideo(const std::string& placement) override;
    bool IsRewardedShown() const override { return _rewarded.IsShown; }

    void ShowCrossPromo(CrossPromoCallback callback) override;
    bool ShowCrossPromo() override;
    bool IsCrossPromoShown() const override { return _crossPromo.IsShown; }

    void ShowBanner(QuellBannerPosition position, const std::string& placement) override;
    void ShowBanner(QuellBannerPosition position, const std::string& placement, int insetPx) override;
    void HideBanner() override;
    bool IsBannerShown() const override { return _isBannerShown; }
    int GetBannerHeight() const override;
    void SetBannerNormalizedRect(const engine::Box& area) override;
    void SetSafeAreaBannerEnabled(bool isEnabled) override { _isSafeAreaKept = isEnabled; }

    bool IsEnabled(AdKind kind) const override { return IsInitialized() && IsWanted(kind); }
    void SetIsEnabled(AdKind kind, bool value) override;

    void SetLevelAttempt(int attempt) override;
    void SetAdFreeMark(bool value) override;
    void TrackUserAction() override;
    void ShowMaxMediationDebugger() override;

protected:
    void OnInitialize() override;

private:
    template <class State>
    struct Screen {
        AdKind Kind;
        engine::Event<State>& StateChanged;
        std::function<void(State)>& Callback;  // the callback for the ad that is open
        bool IsShown = false;
        engine::Tween Patience{};  // closes the ad if the plugin doesn't report its end
    };
    bool IsReady(AdKind kind, const std::string& placement) const;
    template <class State>
    bool Show(Screen<State>& screen, const std::string& placement);
    template <class State>
    void ShowFor(Screen<State>& screen, const std::string& placement, std::function<void(State)> callback);
    template <class State>
    void OnStateChanged(Screen<State>& screen, State state);
    void TellRotator(AdState state);
    void TellRotator(CrossPromoState) {}  // the makers' own ads keep the orientation of the game
    void OnPluginReady();
    bool IsWanted(AdKind kind) const { return _isWanted[static_cast<std::size_t>(kind)]; }
    void Switch(AdKind kind);
    void SetBannerHeight(int pixels);

    std::unique_ptr<IAdsScreenRotator> _screenRotator;  // null: ads can't turn the screen
    // One callback for both kinds of ads, because an interstitial and a rewarded video can't be open
    // together.
    AdCallback _adCallback;
    CrossPromoCallback _crossPromoCallback;
    Screen<AdState> _interstitial{AdKind::Interstitial, InterstitialStateChanged, _adCallback};
    Screen<AdState> _rewarded{AdKind::Rewarded, RewardedStateChanged, _adCallback};
    Screen<CrossPromoState> _crossPromo{AdKind::CrossPromo, CrossPromoStateChanged, _crossPromoCallback};
    bool _isBannerShown = false;
    bool _isSafeAreaKept = false;
    // The kinds of ads that are switched on; the plugin is told when it is ready.
    std::array<bool, 4> _isWanted{};
    bool _isCrossPromoStarted = false;
    std::optional<int> _bannerHeight;
    std::function<void()> _plannedBanner;
};

}  // namespace platform
