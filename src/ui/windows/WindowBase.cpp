#include "ui/windows/WindowBase.h"

#include "engine/input/Input.h"
#include "ui/windows/SafeAreaBase.h"

#include <utility>

namespace ui {

void WindowTraits::Fields(engine::Visitor& visit) {
    visit("isStatusBar", IsStatusBar);
    visit("statusBarStyle", StatusBar);
    visit("isOneOff", IsOneOff);
    visit("multiTouch", MultiTouch);
    visit("safeArea", SafeArea);
}

void WindowBase::StartWindow(IWindowsManager& manager, core::LocalizationController* localization) {
    _manager = &manager;
    _localization = localization;
    NoteOrientation();
    OnInit();
}

void WindowBase::Subscribe() {
    if (_isSubscribed || !GetView()) return;
    _isSubscribed = true;
    TakeTouches();
    SetTouchable(true);
    _manager->SetOnEscape(BackKeyAction());
    OnSubscribe();  // the last step: it may open another window over this one
}

void WindowBase::Unsubscribe() {
    if (!std::exchange(_isSubscribed, false)) return;
    SetTouchable(false);
    ReturnTouches();
    OnUnsubscribe();
}

void WindowBase::Show(bool playAnimation, Callback onComplete) {
    if (std::exchange(_isShown, true)) {
        if (onComplete) onComplete();
        AfterShow();
        return;
    }
    _manager->OrientationChanged.Add(Self(), [this](QuellScreenOrientation) { FollowOrientation(); });
    if (_localization) _localization->OnLanguageChange.Add(Self(), [this] { ApplyLocalization(); });
    Appear(playAnimation, std::move(onComplete));
    if (_orientation != _manager->Orientation()) FollowOrientation();
}

void WindowBase::Hide(bool beforePopup, bool playAnimation, Callback onComplete) {
    auto done = [this, life = Self().GetLife(), onComplete = std::move(onComplete)] {
        if (life->Lasts()) AfterHide();
        if (onComplete) onComplete();
    };
    if (beforePopup || !_isShown) return done();
    _isShown = false;
    _manager->OrientationChanged.RemoveAll(Self());
    if (_localization) _localization->OnLanguageChange.RemoveAll(Self());
    Disappear(playAnimation, std::move(done));
}

void WindowBase::Unload() {
    if (std::exchange(_isUnloaded, true)) return;
    OnUnload();
    DestroyView();
}

void WindowBase::ApplyLocalization() {
    if (!_localization) return;
    if (engine::Node* view = GetView()) view->Scale = {_localization->IsArabic() ? -1.0f : 1.0f, 1, 1};
    OnLanguageChanged(_localization->GetActual());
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
