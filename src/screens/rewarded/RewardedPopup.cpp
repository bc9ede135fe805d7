#include "screens/rewarded/RewardedPopup.h"

#include "core/container/ProjectContext.h"
#include "screens/rewarded/RewardedMask.h"
#include "services/rewarded/RewardedFacade.h"
#include "ui/sound/PlaybackController.h"

namespace screens {

using platform::AdState;
using services::AnalyticsAction;

void RewardedPopupVc::Fields(engine::Visitor& visit) {
    AbstractWindowViewController::Fields(visit);
    VISIT(_canvas, _background, _centeredPanel, _bottomPanel, _bottomAnimation);
}

void RewardedPopupVc::OnInit() {
    _manager = &core::ProjectContext::GetInstance<services::RewardedFacade>()->RewardedManager();
    _isNoAd = _manager->Reason() == services::OpenReason::no_ads;
    _triesUsed = _isNoAd ? 1 : 0;
    const bool isAtBottom = _manager->RewardedItem().IsBottomPopup;
    _panel = isAtBottom ? _bottomPanel : _centeredPanel;
    _panel->GetNode().SetActive(true);
    if (isAtBottom) {
        _showAnimation = _bottomAnimation.Get();
        _hideAnimation = _bottomAnimation.Get();
        SpareMaskTarget();
    }
    _manager->OnAborted.Add(*this, &RewardedPopupVc::OnAborted);
    _manager->SendAnalyticsPopupOpen();
}

void RewardedPopupVc::SpareMaskTarget() {
    const std::string& path = _manager->RewardedItem().MaskTarget;
    const auto* below = Manager().GetTop();  // this popup isn't in the list of windows yet
    if (path.empty() || !below) return;
    if (auto* target = below->GetView()->Find(path)) {
        _background->GetNode().Add<RewardedMask>().SetTarget(engine::RectOf(*target));
    }
}

void RewardedPopupVc::ShowLogic(const ui::Callback& onComplete) {
    _canvas->Order = _settings.SortingOrder;
    AbstractWindowViewController::ShowLogic(onComplete);
    _panel->Show(*_manager, _isNoAd, _settings.IsTitleEnabled);
    FollowButtons();
    _manager->InvokePopupShown();
}

void RewardedPopupVc::FollowButtons() {
    _panel->AdButton().Clicked.Add(*this, &RewardedPopupVc::ShowVideo);
    _panel->AdButton().TryUsed.Add(*this, &RewardedPopupVc::OnTryUsed);
    _panel->CancelButton().OnClick.Add(*this, [this] {
        ui::Playback().PlaySound(ui::SoundType::button_click);
        _manager->SendAnalyticsPopupAction(AnalyticsAction::close);
        Cancel();
        if (_panel == _bottomPanel) _manager->OnPopupCrossClick();
    });
    if (_manager->RewardedItem().CloseByBackgroundClick) {
        _background->OnClick.Add(*this, &RewardedPopupVc::Cancel);
    }
    auto* special = _panel->SpecialButton();
    if (!special) return;
    special->RewardedAccepted.Add(*this, [this] {
        _panel->AdButton().Lock();
        SetLocked(true);
        _manager->ShowBySpecial(engine::Guard(*this, [this](AdState state) { OnAdState(state); }));
    });
    special->RequestFromButton.Add(*this, [this](bool needLockAdsButton, bool needLockCancelButton) {
        if (needLockAdsButton) {
            _panel->AdButton().Lock();
        } else {
            _panel->AdButton().UnlockAndSetActual();
        }
        _panel->CancelButton().SetInteractable(!needLockCancelButton);
    });
}

void RewardedPopupVc::OnSubscribe() {
    if (_isNoAd && _manager->NeedForceAttempt()) _panel->AdButton().AutomaticClick();
}

void RewardedPopupVc::ShowVideo() {
    _panel->AdButton().LockAndSetStub();  // a video takes a moment to open; a second tap would cancel it
    SetLocked(true);
    _manager->ShowReward(engine::Guard(*this, [this](AdState state) { OnAdState(state); }));
}

void RewardedPopupVc::OnAdState(AdState state) {
    if (state == AdState::completed) _isCompleted = true;
    if (state == AdState::closed && (_isCompleted || _isNoAd)) {
        _manager->OnPopupClose();
    } else if (state == AdState::closed || state == AdState::noads) {
        _panel->AdButton().UnlockAndSetActual();
        SetLocked(false);
    }
}

void RewardedPopupVc::OnTryUsed() {
    const int freeAfter = _manager->RewardedItem().FreeAfter;
    ++_triesUsed;
    if (freeAfter < 0 || _triesUsed < freeAfter) return _panel->AdButton().UnlockAndSetActual();
    _manager->GiveAfterFailedTries();
    _manager->OnPopupClose();
}

void RewardedPopupVc::Cancel() {
    _panel->AdButton().Lock();
    SetLocked(true);
    _manager->OnPopupClose();
}

void RewardedPopupVc::SetLocked(bool isLocked) {
    _panel->CancelButton().SetInteractable(!isLocked);
    _background->SetInteractable(!isLocked);
    if (auto* special = _panel->SpecialButton()) special->SetLockState(isLocked);
}

void RewardedPopupVc::OnAborted() {
    _manager->InvokeFinallyDone();  // only reports the end of the request to analytics
    _manager->OnPopupClose();
    engine::Destroy(GetNode());  // without an animation, because the next request may open its popup now
}

void RewardedPopupVc::HideLogic(const ui::Callback& onComplete) {
    AbstractWindowViewController::HideLogic(onComplete);
    _manager->InvokePopupClosed();
    _manager->InvokeFinallyDone();
}

}  // namespace screens
