#include "ui/windows/AbstractWindowViewController.h"

#include <utility>

namespace ui {

void AbstractWindowViewController::Init(
    IWindowsManager& manager, core::LocalizationController* localization) {
    PrepareRoot();
    StartWindow(manager, localization);
}

void AbstractWindowViewController::Appear(bool playAnimation, Callback onComplete) {
    const auto onVisible = [this] {
        ApplyLocalization();
        AfterShow();
    };
    ShowRoot(playAnimation, onVisible, std::move(onComplete));
}

void AbstractWindowViewController::Disappear(bool playAnimation, Callback onComplete) {
    HideRoot(playAnimation, std::move(onComplete));
}

void AbstractWindowViewController::FollowOrientation() {
    NoteOrientation();
    OnOrientationChanged(ActualWindowOrientation());
    TurnRoot(ActualWindowOrientation());
}

void AbstractWindowViewController::DestroyView() {
    if (GetLife()->Lasts()) engine::Destroy(GetNode());
}

}  // namespace ui
