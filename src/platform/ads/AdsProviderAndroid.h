#pragma once

#include "platform/ads/IAdsManager.h"

#include <array>
#include <optional>
#include <string>

namespace platform {

/// The calls and messages of the ads plugins. It keeps no rules but one: what hasn't changed isn't sent
/// again.
class AdsProviderAndroid final : public engine::Tracked {
public:
    void Initialize();
    engine::Event<> Initialized;  // the plugin can show ads now
    engine::Event<AdState> InterstitialStateChanged;
    engine::Event<AdState> RewardedStateChanged;
    engine::Event<CrossPromoState> CrossPromoStateChanged;

    bool IsEnabled(AdKind kind) const { return _isEnabled[static_cast<std::size_t>(kind)]; }
    void SetIsEnabled(AdKind kind, bool value);

    bool IsReady(AdKind kind, const std::string& placement) const;
    bool Show(AdKind kind, const std::string& placement);  // whether the plugin accepted it

    void ShowBanner(QuellBannerPosition position, const std::string& placement, int insetPx);
    void HideBanner();
    int GetBannerHeight() const;  // pixels
    void SetBannerHeight(int pixels);

    void SetLevelAttempt(int attempt);
    void SetAdFreeMark(bool value);
    void TrackUserAction();
    void ShowMaxMediationDebugger();

private:
    void OnReady();

    std::array<bool, 4> _isEnabled{};
    bool _isCrossPromoStarted = false;
    bool _isReady = false;
    std::optional<int> _bannerHeight;
};

}  // namespace platform
