#include "dailychallenge/ui/CupToast.h"

#include "dailychallenge/DailyChallengeFacade.h"
#include "engine/net/Reachability.h"
#include "ui/popups/ToastController.h"

namespace dailychallenge {

void CupToast::Fields(engine::Visitor& visit) {
    VISIT(_screen, _textKey, _offlineTextKey);
}

void CupToast::Begin() {
    _told.clear();
    Get<ui::ToastController>()->PlayHide({}, false);
}

void CupToast::Follow(awards::AwardPicture* cup) {
    if (_cup) _cup->StateChanged.RemoveAll(*this);
    _cup = cup ? engine::Ref(*cup) : engine::Ref<awards::AwardPicture>();
    if (!cup) return;
    cup->StateChanged.Add(*this, &CupToast::Check);
    Check();
}

void CupToast::SetTakesInput(bool takesInput) {
    _takesInput = takesInput;
    Check();
}

void CupToast::Check() {
    using State = awards::AwardPicture::State;
    const bool isMissing = _cup && (_cup->GetState() == State::Failed || _cup->GetState() == State::Late);
    if (!_takesInput || !isMissing) return;
    const bool isOffline = engine::IsOffline();
    if (!_told.insert(isOffline).second) return;
    auto& toast = *Get<ui::ToastController>();
    toast.ShowFor(5,
        isOffline ? "dc_toast_offline_title"_text : "dc_toast_title"_text,
        isOffline ? _offlineTextKey : _textKey,
        [&toast] {
            DailyChallengeFacade::PlayClick();
            toast.PlayHide();
        });
    Analytics.Send("dc_toast_show", {_screen, isOffline ? "offline" : "error"});
}

}  // namespace dailychallenge
