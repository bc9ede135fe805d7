#include "ui/windows/WindowBase.h"

#include "engine/input/Input.h"
#include "ui/windows/SafeAreaBase.h"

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

void WindowBase::Follow(const engine::Tracked& self) {
    _manager->OrientationChanged.Add(self, [this](QuellScreenOrientation) { FollowOrientation(); });
    if (_localization) {
        _localization->OnLanguageChange.Add(self, [this] { ApplyLocalization(); });
    }
}

void WindowBase::Unfollow(const engine::Tracked& self) {
    _manager->OrientationChanged.RemoveAll(self);
    if (_localization) _localization->OnLanguageChange.RemoveAll(self);
}

void WindowBase::ApplyLocalization() {
    if (!_localization) return;
    if (engine::Node* view = GetView()) view->Scale = {_localization->IsArabic() ? -1.0f : 1.0f, 1, 1};
    OnLanguageChanged(_localization->GetActual());
}

void WindowBase::TakeTouches() {
    _wasMultiTouch = engine::Input().MultiTouch;
    if (Traits().MultiTouch != QuellUiMultiTouch::Ignore) {
        engine::Input().MultiTouch = Traits().MultiTouch == QuellUiMultiTouch::Enabled;
    }
}

void WindowBase::ReturnTouches() {
    if (Traits().MultiTouch != QuellUiMultiTouch::Ignore) engine::Input().MultiTouch = _wasMultiTouch;
}

}  // namespace ui
