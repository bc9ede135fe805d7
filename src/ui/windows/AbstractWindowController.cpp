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

void CodeWindow::SetTouchable(bool isTouchable) {
    auto* view = _anyView.Get();
    if (!view) return;
    if (isTouchable) {
        view->Subscribe();
    } else {
        view->Unsubscribe();
    }
}

void CodeWindow::Appear(bool playAnimation, Callback onComplete) {
    ApplyLocalization();
    OnShow(playAnimation, [this, life = GetLife(), onComplete = std::move(onComplete)] {
        if (life->Lasts()) AfterShow();
        if (onComplete) onComplete();
    });
}

void CodeWindow::Disappear(bool playAnimation, Callback onComplete) {
    OnHide(playAnimation, std::move(onComplete));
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
        const bool wasSubscribed = IsSubscribed();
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

void CodeWindow::DestroyView() {
    if (auto* view = _anyView.Get()) view->Unload();
}

}  // namespace ui
