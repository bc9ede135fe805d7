#include "ui/windows/PageWindow.h"

#include "ui/sound/PlaybackController.h"

namespace ui {

void PageWindow::OnCreate() {
    if (auto* pane = Frame().Pane()) pane->OnInit({});
    Frame().ButtonTapped.Add(*this, &PageWindow::OnBarButton);
}

void PageWindow::OnBarButton(NavBarButtonType type) {
    Playback().PlaySound(SoundType::button_click);
    if (type == NavBarButtonType::LeftArrowBack) ClosePage(Manager());
    if (type == NavBarButtonType::DoneText) ClosePages(Manager());
}

Callback PageWindow::BackKeyAction() {
    return [this] { OnBarButton(NavBarButtonType::LeftArrowBack); };
}

// ---- The pane

void PageWindow::TellPane(void (IWindowContentController::*hook)()) {
    if (auto* pane = Frame().Pane()) (pane->*hook)();
}

void PageWindow::ShowLogic(const Callback& onComplete) {
    TellPane(&IWindowContentController::ShowLogic);
    AbstractWindowViewController::ShowLogic(onComplete);
}

void PageWindow::HideLogic(const Callback& onComplete) {
    AbstractWindowViewController::HideLogic(onComplete);
    TellPane(&IWindowContentController::HideLogic);
}

void PageWindow::SetTouchable(bool isTouchable) {
    AbstractWindowViewController::SetTouchable(isTouchable);
    TellPane(isTouchable ? &IWindowContentController::OnSubscribe : &IWindowContentController::OnUnsubscribe);
}

void PageWindow::DestroyView() {
    if (GetLife()->Lasts()) TellPane(&IWindowContentController::OnUnload);
    AbstractWindowViewController::DestroyView();
}

void PageWindow::FollowOrientation() {
    AbstractWindowViewController::FollowOrientation();
    TellPane(&IWindowContentController::OnOrientationChanged);
}

}  // namespace ui
