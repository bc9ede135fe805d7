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

void AbstractWindowViewController::Subscribe() {
    if (_isSubscribed) return;
    if (auto* receiver = _receiver.Get()) receiver->SetEnabled(true);
    OnSubscribe();
    _isSubscribed = true;
    TakeTouches();
}

void AbstractWindowViewController::Unsubscribe() {
    if (!_isSubscribed) return;
    if (auto* receiver = _receiver.Get()) receiver->SetEnabled(false);
    OnUnsubscribe();
    _isSubscribed = false;
    ReturnTouches();
}

void AbstractWindowViewController::Show(bool playAnimation, Callback onComplete) {
    if (_isShown) {
        if (onComplete) onComplete();
        AfterShow();
        return;
    }
    _isShown = true;
    if (auto* area = _traits.SafeArea.Get(); area && !area->IsApplied()) area->Apply();
    Follow(*this);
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
    if (HasTurned()) FollowOrientation();
}

void AbstractWindowViewController::Hide(bool beforePopup, bool playAnimation, Callback onComplete) {
    auto done = [this, life = GetLife(), onComplete = std::move(onComplete)] {
        if (life->Lasts()) AfterHide();
        if (onComplete) onComplete();
    };
    if (beforePopup || !_isShown) {
        done();
        return;
    }
    _isShown = false;
    Unfollow(*this);
    if (playAnimation && _hideAnimation) {
        _hideAnimation->PlayHide([this] { HideLogic({}); }, std::move(done));
    } else {
        HideLogic(done);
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

void AbstractWindowViewController::Unload() {
    if (std::exchange(_isUnloaded, true)) return;
    OnUnload();
    if (GetLife()->Lasts()) engine::Destroy(GetNode());
}

}  // namespace ui
