#pragma once

#include "core/container/Service.h"
#include "platform/ads/IAdsManager.h"
#include "services/time/Timer.h"

#include <functional>

namespace platform {
class IQuellAppController;
}

namespace services {

class OnProgressInterShowSettingsProvider;

/// Reasons that stop the count of played seconds.
enum class OnProgressInterFreezeFlags : unsigned {
    GameWindowNotOnTop = 1,
    AdsShown = 2,
    ApplicationPaused = 4,  // for features that stop the game themselves
    ApplicationNotFocused = 8
};

/// Decides when an interstitial may interrupt a level. It counts only the seconds that were really played:
/// with the game window on top, the game in the foreground and no ad on the screen. The game window starts
/// and stops the count.
class OnProgressInterManager final
    : public core::Service<platform::IQuellAppController, OnProgressInterShowSettingsProvider> {
public:
    OnProgressInterManager();

    void StartTimer() { _timer.Restart(); }
    void DisableTimer() { _timer.Reset(false); }
    void SetTimerFreezeFlag(OnProgressInterFreezeFlags flag, bool isSet);
    /// Shows an interstitial if the player has played long enough since the last ad. The callback runs when
    /// the player can continue: at once if there is no ad.
    void TryShowInterOnProgress(std::function<void()> onComplete);

private:
    void Start(platform::IQuellAppController& app, OnProgressInterShowSettingsProvider& settings) override;
    void Follow(platform::IAdsManager& ads);
    void OnInterstitialState(platform::AdState state);
    void OnAdClosed(bool isCountedAnew);
    void Complete();

    const OnProgressInterShowSettingsProvider* _settings = nullptr;
    platform::IAdsManager* _ads = nullptr;
    TimerFreezable<unsigned> _timer;
    std::function<void()> _onComplete;  // the callback of the present request
};

}  // namespace services
