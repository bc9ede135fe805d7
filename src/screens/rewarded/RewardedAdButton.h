#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/run/Routine.h"
#include "services/rewarded/RewardedManager.h"
#include "ui/kit/QuellAnimatedButton.h"
#include "ui/themes/ThemedComponents.h"

#include <memory>

namespace screens {

/// The button that starts a rewarded video. If there is no video, it waits some seconds for one. If there is
/// no network, it waits for the network. It shows what it waits for.
class RewardedAdButton final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Shows the button. `isNoAd` says that a video couldn't be shown; then the button waits for the next one
    /// first.
    void Show(services::RewardedManager& manager, bool isNoAd);
    // Raised after a tap, as soon as a video is ready, or at once if the reward is free.
    engine::Event<> Clicked;
    engine::Event<> TryUsed;  // raised after a tap, if no video was ready in time

    /// Does the same as a tap.
    void AutomaticClick();
    /// Locks the button while something else happens. After `Lock` the button keeps its look; after
    /// `LockAndSetStub` it looks as if it were ready.
    void Lock();
    void LockAndSetStub();
    void UnlockAndSetActual();

    void OnCreate() override;

private:
    enum class State { good, good_stub, no_wifi, loading, loading_no_ad };
    void SetState(State state);
    void OnClick();
    void WaitForVideo();
    void WaitForNetwork();

    engine::Ref<ui::QuellAnimatedButton> _button;
    engine::Ref<engine::CanvasGroup> _touches;
    engine::Ref<engine::Node> _spinner;  // turns in the icon's place
    engine::Ref<ui::ThemedColor> _spinnerColor, _timerColor;
    engine::Ref<core::LocalizedSdfTextField> _timer;
    std::shared_ptr<const engine::Sprite> _adsIcon, _wifiIcon;

    services::RewardedManager* _manager = nullptr;  // outlives the popup
    bool _isNoAd = false;
    engine::RoutineHandle _waiting;
};

}  // namespace screens
