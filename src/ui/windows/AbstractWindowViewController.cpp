#include "ui/windows/AbstractWindowViewController.h"

#include "ui/windows/SafeAreaBase.h"

#include <utility>

namespace ui {

void AbstractWindowViewController::Fields(AbstractWindowViewController& self, engine::Visitor& visit) {
    self._traits.Fields(visit);
}

void AbstractWindowViewController::Init(
    IWindowsManager& manager, core::LocalizationController* localization) {
    _showAnimation = Get<IShowAnimation>();
    _hideAnimation = Get<IHideAnimation>();
    _receiver = Get<engine::TouchReceiver>();
    if (auto* receiver = _receiver.Get()) receiver->SetEnabled(false);  // until it is subscribed
    StartWindow(manager, localization);
}

void AbstractWindowViewController::SetTouchable(bool isTouchable) {
    if (auto* receiver = _receiver.Get()) receiver->SetEnabled(isTouchable);
}

void AbstractWindowViewController::Appear(bool playAnimation, Callback onComplete) {
    if (auto* area = _traits.SafeArea.Get(); area && !area->IsApplied()) area->Apply();
    const auto shown = [this] {
        ApplyLocalization();
        AfterShow();
    };
    if (playAnimation && _showAnimation) {
        _showAnimation->PlayShow([this, shown] { ShowLogic(shown); }, std::move(onComplete));
    } else {
        ShowLogic([shown, onComplete = std::move(onComplete)] {
            shown();
            if (onComplete) onComplete();
        });
    }
}

void AbstractWindowViewController::Disappear(bool playAnimation, Callback onComplete) {
    if (playAnimation && _hideAnimation) {
        // It may have been shown again on its way out.
        const auto hide = [this] {
            if (!IsShown()) HideLogic({});
        };
        _hideAnimation->PlayHide(hide, std::move(onComplete));
    } else {
        HideLogic(onComplete);
    }
}

void AbstractWindowViewController::ShowLogic(const Callback& onComplete) {
    GetNode().SetActive(true);
    GetNode().SetLast();
    if (onComplete) onComplete();
}

void AbstractWindowViewController::HideLogic(const Callback& onComplete) {
    GetNode().SetActive(false);
    if (onComplete) onComplete();
}

void AbstractWindowViewController::FollowOrientation() {
    NoteOrientation();
    OnOrientationChanged(ActualWindowOrientation());
    if (auto* area = _traits.SafeArea.Get()) area->OnRotate(ActualWindowOrientation());
}

void AbstractWindowViewController::DestroyView() {
    if (GetLife()->Lasts()) engine::Destroy(GetNode());
}

}  // namespace ui
