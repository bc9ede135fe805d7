#include "ui/windows/WindowBase.h"

#include "engine/input/Input.h"
#include "ui/windows/SafeAreaBase.h"

#include <utility>

namespace ui {

void WindowTraits::Fields(engine::Visitor& visit) {
    VISIT(IsStatusBar, IsOneOff, MultiTouch, SafeArea);
    visit("statusBarStyle", StatusBar);
}

void WindowBase::Init(
    IWindowsManager& manager, AbstractWindowView& view, core::LocalizationController* localization) {
    _manager = &manager;
    _localization = localization;
    _orientation = manager.Orientation();
    SetView(view);
    OnInit();
}

void WindowBase::SetView(AbstractWindowView& view) {
    _view = view;
    if (!std::exchange(view._isReady, true)) view.Init();
}

const WindowTraits& WindowBase::Traits() const {
    static const WindowTraits none;
    return _view ? _view->_traits : none;
}

void WindowBase::Subscribe() {
    if (_isSubscribed || !_view) return;
    _isSubscribed = true;
    TakeTouches();
    _view->SetTouchable(true);
    _view->TellPanes(&IWindowContentController::OnSubscribe);
    OnSubscribe();  // this must be the last step, because it may open another window over this one
}

void WindowBase::Unsubscribe() {
    if (!std::exchange(_isSubscribed, false)) return;
    if (_view) {
        _view->SetTouchable(false);
        _view->TellPanes(&IWindowContentController::OnUnsubscribe);
    }
    ReturnTouches();
    OnUnsubscribe();
}

void WindowBase::Conceal() {
    if (!_isShown && _view) _view->AbstractWindowView::HideLogic({});
}

void WindowBase::Show(bool playAnimation, Callback onComplete) {
    if (!onComplete) onComplete = [] {};
    if (std::exchange(_isShown, true)) {
        onComplete();
        AfterShow();
        return;
    }
    _manager->OrientationChanged.Add(Self(), [this](QuellScreenOrientation) { FollowOrientation(); });
    if (_localization) _localization->OnLanguageChange.Add(Self(), [this] { ApplyLocalization(); });
    ApplyLocalization();
    OnShow(playAnimation, std::move(onComplete));
    if (_orientation != _manager->Orientation()) FollowOrientation();
}

void WindowBase::OnShow(bool playAnimation, Callback onComplete) {
    if (!_view) return onComplete();
    _view->Appear(playAnimation, engine::Guard(Self(), [this] { AfterShow(); }), std::move(onComplete));
}

void WindowBase::Hide(bool playAnimation, Callback onComplete) {
    auto done = [this, life = Self().GetLife(), onComplete = std::move(onComplete)] {
        // `_isShown` is true if the window was shown again while it was closing.
        if (life->Lasts() && !_isShown) AfterHide();
        if (onComplete) onComplete();
    };
    if (!std::exchange(_isShown, false)) return done();
    _manager->OrientationChanged.RemoveAll(Self());
    if (_localization) _localization->OnLanguageChange.RemoveAll(Self());
    OnHide(playAnimation, std::move(done));
}

void WindowBase::OnHide(bool playAnimation, Callback onComplete) {
    if (!_view) return onComplete();
    _view->Disappear(playAnimation, std::move(onComplete));
}

void WindowBase::Unload() {
    if (std::exchange(_isUnloaded, true)) return;
    OnUnload();
    if (!_view) return;
    _view->TellPanes(&IWindowContentController::OnUnload);
    engine::Destroy(_view->GetNode());
}

void WindowBase::OnEscape() {
    if (_manager->HasOneBelow()) _manager->Back();
}

void WindowBase::ApplyLocalization() {
    if (!_localization) return;
    if (_view) _view->GetNode().Scale = {_localization->IsArabic() ? -1.0f : 1.0f, 1};
    OnLanguageChanged(_localization->GetActual());
}

void WindowBase::FollowOrientation() {
    _orientation = _manager->Orientation();
    OnOrientationChanged(_orientation);
    if (!_view) return;
    if (_view.Get() != &Self()) {  // only a window with a separate view can change its view
        AbstractWindowView* next = _manager->ViewOf(engine::ComponentClass::Of(*_view));
        if (next && next != _view.Get()) ChangeView(*next);
    }
    _view->OnRotate(_orientation);
    _view->TellPanes(&IWindowContentController::OnOrientationChanged);
}

void WindowBase::ChangeView(AbstractWindowView& next) {
    OnViewChange(*_view, next);
    const bool wasSubscribed = _isSubscribed;
    const int place = _view->GetNode().Index();  // showing a view moves it above the others
    Unsubscribe();
    Hide(false, {});
    SetView(next);
    Show(false, {});
    next.GetNode().SetIndex(place);
    if (wasSubscribed) Subscribe();
}

void WindowBase::TakeTouches() {
    const QuellUiMultiTouch wish = Traits().MultiTouch;
    if (wish == QuellUiMultiTouch::Ignore) return;
    _multiTouchBefore = std::exchange(engine::Input().MultiTouch, wish == QuellUiMultiTouch::Enabled);
}

void WindowBase::ReturnTouches() {
    if (_multiTouchBefore) engine::Input().MultiTouch = *_multiTouchBefore;
    _multiTouchBefore.reset();
}

}  // namespace ui
