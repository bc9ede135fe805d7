#include "screens/rewarded/RewardedPopup.h"

#include "core/container/ProjectContext.h"
#include "services/rewarded/RewardedFacade.h"
#include "services/sound/SoundManager.h"

namespace screens {

using platform::AdState;
using services::AnalyticsAction;

void RewardedPopupVc::Fields(RewardedPopupVc& self, engine::Visitor& visit) {
    AbstractWindowViewController::Fields(self, visit);
    visit("canvas", self._canvas);
    visit("background", self._background);
    visit("title", self._title);
    visit("picture", self._picture);
    visit("pictureBackground", self._pictureBackground);
    visit("sprite", self._sprite);
    visit("counterPlace", self._counterPlace);
    visit("counter", self._counter);
    visit("description", self._description);
    visit("noAds", self._noAds);
    visit("adButton", self._adButton);
    visit("cancelButton", self._cancelButton);
}

void RewardedPopupVc::OnInit() {
    _manager = &core::ProjectContext::GetInstance<services::RewardedFacade>()->RewardedManager();
    _isNoAd = _manager->Reason() == services::OpenReason::no_ads;
    _triesUsed = _isNoAd ? 1 : 0;
    _manager->OnAborted.Add(*this, &RewardedPopupVc::OnAborted);
    _adButton->Clicked.Add(*this, &RewardedPopupVc::ShowVideo);
    _adButton->TryUsed.Add(*this, &RewardedPopupVc::OnTryUsed);
    _cancelButton->OnClick.Add(*this, [this] {
        core::ProjectContext::GetInstance<services::SoundManager>()->PlayButtonClick();
        _manager->SendAnalyticsPopupAction(AnalyticsAction::close);
        Cancel();
    });
    if (_manager->RewardedItem().CloseByBackgroundClick) {
        _background->OnClick.Add(*this, &RewardedPopupVc::Cancel);
    }
    _manager->SendAnalyticsPopupOpen();
}

void RewardedPopupVc::ShowLogic(const ui::Callback& onComplete) {
    _canvas->Order = _settings.SortingOrder;
    _title->GetNode().SetActive(_settings.IsTitleEnabled);
    if (_isNoAd) {
        ShowNoAds();
    } else {
        ShowOffer();
    }
    AbstractWindowViewController::ShowLogic(onComplete);
    _adButton->Show(*_manager, _isNoAd);
    _manager->InvokePopupShown();
}

void RewardedPopupVc::ShowOffer() {
    const services::RewardedItem& item = _manager->RewardedItem();
    _title->SetKey(item.TitleKey);
    _cancelButton->Text().SetKey(item.ButtonCancelKey);
    _noAds->SetActive(false);
    _picture->SetActive(item.IsGraphicPopup);
    _pictureBackground->SetActive(item.ShowGraphicBackground || item.WithCounter);
    _sprite->SetSprite(item.Sprite);
    _sprite->SetNativeSize();
    _counterPlace->SetActive(item.WithCounter);
    if (_manager->CountRewardsFormatted().empty()) {
        _counter->SetKey("rewarded_rewards_count_mask", {std::to_string(_manager->CountRewards())});
    } else {
        _counter->SetText(_manager->CountRewardsFormatted());
    }
    const bool hasText =
        item.WithDescription || (!item.IsGraphicPopup && !item.DescriptionLocalizationKey.empty());
    _description->GetNode().SetActive(hasText);
    _description->SetKey(item.DescriptionLocalizationKey);
}

void RewardedPopupVc::ShowNoAds() {
    _title->SetKey("noads_title");
    _cancelButton->Text().SetKey("noads_cancel_button");
    _picture->SetActive(false);
    _description->GetNode().SetActive(false);
}

void RewardedPopupVc::OnSubscribe() {
    Manager().SetOnEscape([] {});  // left by accident, an offer might cost the player the level
    if (_isNoAd && _manager->NeedForceAttempt()) _adButton->AutomaticClick();
}

void RewardedPopupVc::ShowVideo() {
    _adButton->LockAndSetStub();  // the video takes a moment to come, and a second tap would lose it
    _cancelButton->SetInteractable(false);
    _manager->ShowReward(engine::Guard(*this, [this](AdState state) { OnAdState(state); }));
}

void RewardedPopupVc::OnAdState(AdState state) {
    switch (state) {
    case AdState::completed:
        _isCompleted = true;
        return;
    case AdState::closed:
        if (_isCompleted || _isNoAd) return _manager->OnPopupClose();
        [[fallthrough]];
    case AdState::noads:
        _cancelButton->SetInteractable(true);
        return _adButton->UnlockAndSetActual();
    default:
        return;
    }
}

void RewardedPopupVc::OnTryUsed() {
    const int freeAfter = _manager->RewardedItem().FreeAfter;
    ++_triesUsed;
    if (freeAfter < 0 || _triesUsed < freeAfter) return _adButton->UnlockAndSetActual();
    _manager->GiveAfterFailedTries();
    _manager->OnPopupClose();
}

void RewardedPopupVc::Cancel() {
    _adButton->Lock();
    _cancelButton->SetInteractable(false);
    _background->SetInteractable(false);
    _manager->OnPopupClose();
}

void RewardedPopupVc::OnAborted() {
    if (_isAborted) return;
    _isAborted = true;
    _adButton->Lock();
    _manager
        ->InvokeFinallyDone();  // only for the event log: the next request may start before this has hidden
    _manager->OnPopupClose();
}

void RewardedPopupVc::HideLogic(const ui::Callback& onComplete) {
    AbstractWindowViewController::HideLogic(onComplete);
    if (_isAborted) return;
    _manager->InvokePopupClosed();
    _manager->InvokeFinallyDone();
}

}  // namespace screens
