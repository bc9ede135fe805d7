#include "screens/rewarded/RewardedAdButton.h"

#include "ui/sound/PlaybackController.h"

namespace screens {

void RewardedAdButton::Fields(engine::Visitor& visit) {
    VISIT(_button, _touches, _spinner, _spinnerColor, _timerColor, _timer, _adsIcon, _wifiIcon);
}

void RewardedAdButton::OnCreate() {
    _spinner->SetFirst();  // the turning sign is beside the text, in the icon's place
    _button->OnClick.Add(*this, [this] {
        ui::Playback().PlaySound(ui::SoundType::button_click);
        _manager->SendAnalyticsPopupAction(services::AnalyticsAction::action);
        OnClick();
    });
}

void RewardedAdButton::Show(services::RewardedManager& manager, bool isNoAd) {
    _manager = &manager;
    _isNoAd = isNoAd;
    if (!manager.IsFree() && !manager.IsReachable()) {
        WaitForNetwork();
    } else if (isNoAd && !manager.IsFree()) {
        WaitForVideo();
    } else {
        SetState(State::good);
    }
}

void RewardedAdButton::AutomaticClick() {
    _waiting.Stop();
    OnClick();
}

void RewardedAdButton::Lock() {
    _waiting.Stop();
    _touches->Interactable = false;
}

void RewardedAdButton::LockAndSetStub() {
    _waiting.Stop();
    SetState(State::good_stub);
}

void RewardedAdButton::UnlockAndSetActual() {
    if (_manager->IsReachable()) {
        SetState(State::good);
    } else {
        WaitForNetwork();
    }
}

void RewardedAdButton::OnClick() {
    if (_manager->IsFree() || _manager->IsRewardedReady()) {
        Clicked.Raise();
    } else if (_manager->IsReachable()) {
        WaitForVideo();
    } else {
        WaitForNetwork();
    }
}

void RewardedAdButton::WaitForVideo() {
    SetState(_isNoAd ? State::loading_no_ad : State::loading);
    _waiting.Stop();
    _waiting = engine::Run(*this, [this]() -> engine::Routine {
        for (int left = _manager->WaitSeconds(); left >= 0; --left) {
            _timer->SetText(std::to_string(left));
            if (left > 0) co_await engine::Seconds(1);
            if (!_manager->IsRewardedReady()) continue;
            Clicked.Raise();
            co_return;
        }
        TryUsed.Raise();
    });
}

void RewardedAdButton::WaitForNetwork() {
    SetState(State::no_wifi);
    _waiting.Stop();
    _waiting = engine::Run(*this, [this]() -> engine::Routine {
        while (!_manager->IsReachable()) co_await engine::Seconds(1);
        if (_isNoAd && _manager->NeedForceAttempt()) {
            OnClick();
        } else {
            SetState(State::good);
        }
    });
}

void RewardedAdButton::SetState(State state) {
    const bool isLoading = state == State::loading || state == State::loading_no_ad;
    const bool isQuiet = state == State::no_wifi || state == State::loading_no_ad;
    _touches->Interactable = state == State::good;
    _button->SetInteractable(!isQuiet);
    _button->SetIcon(isLoading                 ? nullptr
                     : state == State::no_wifi ? _wifiIcon
                     : _manager->IsFree()      ? nullptr
                                               : _adsIcon);
    _button->Text().SetKey(state == State::loading_no_ad ? "noads_loadingad_button"_text
                           : _isNoAd                     ? "noads_tryagain_button"_text
                                                         : _manager->RewardedItem().ButtonOkKey);
    _spinner->SetActive(isLoading);
    for (const auto& color : {_spinnerColor, _timerColor}) {
        color->SetColorKey(isQuiet ? "rw_callout_disabled"_color : "rw_callout"_color);
    }
}

}  // namespace screens
