#include "ui/windows/AbstractWindowController.h"

#include <utility>

namespace ui {

const WindowTraits& CodeWindow::Traits() const {
    static const WindowTraits none;
    const AbstractWindowView* view = _anyView.Get();
    return view ? view->Traits() : none;
}

engine::Node* CodeWindow::GetView() const {
    const AbstractWindowView* view = _anyView.Get();
    return view ? &view->GetNode() : nullptr;
}

void CodeWindow::Init(
    IWindowsManager& manager, AbstractWindowView& view, core::LocalizationController* localization) {
    _anyView = view;
    view.SetFinalizeCallback(engine::Guard(*this, [this] { OnFinalize(); }));
    StartWindow(manager, localization);
}

void CodeWindow::Subscribe() {
    if (_isSubscribed || !_anyView) return;
    OnSubscribe();
    if (auto* view = _anyView.Get()) view->Subscribe();
    _isSubscribed = true;
    TakeTouches();
}

void CodeWindow::Unsubscribe() {
    if (!_isSubscribed) return;
    if (auto* view = _anyView.Get()) view->Unsubscribe();
    OnUnsubscribe();
    _isSubscribed = false;
    ReturnTouches();
}

void CodeWindow::Show(bool playAnimation, Callback onComplete) {
    if (_isShown) {
        if (onComplete) onComplete();
        AfterShow();
        return;
    }
    _isShown = true;
    Follow(*this);
    ApplyLocalization();
    OnShow(playAnimation, [this, life = GetLife(), onComplete = std::move(onComplete)] {
        if (life->Lasts()) AfterShow();
        if (onComplete) onComplete();
    });
    if (HasTurned()) FollowOrientation();
}

void CodeWindow::Hide(bool beforePopup, bool playAnimation, Callback onComplete) {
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
    OnHide(playAnimation, std::move(done));
}

void CodeWindow::OnShow(bool playAnimation, Callback onComplete) {
    if (auto* view = _anyView.Get()) {
        view->Show(playAnimation, std::move(onComplete));
    } else {
        onComplete();
    }
}

void CodeWindow::OnHide(bool playAnimation, Callback onComplete) {
    if (auto* view = _anyView.Get()) {
        view->Hide(playAnimation, std::move(onComplete));
    } else {
        onComplete();
    }
}

void CodeWindow::FollowOrientation() {
    NoteOrientation();
    OnOrientationChanged(ActualWindowOrientation());
    AbstractWindowView* old = _anyView.Get();
    if (!old) return;
    AbstractWindowView* view = Manager().ViewOf(engine::ComponentClass::Of(*old));
    if (view && view != old) {
        OnViewChange(*old, *view);
        const bool wasSubscribed = _isSubscribed;
        Unsubscribe();
        Hide(false, false, {});
        _anyView = *view;
        const int place = old->GetNode().Index();  // showing moves a view to the top
        Show(false, {});
        view->GetNode().SetIndex(place);
        if (wasSubscribed) Subscribe();
    }
    if (auto* current = _anyView.Get()) current->OnOrientationChanged(ActualWindowOrientation());
}

void CodeWindow::Unload() {
    if (std::exchange(_isUnloaded, true)) return;
    OnUnload();
    if (auto* view = _anyView.Get()) view->Unload();
}

}  // namespace ui
