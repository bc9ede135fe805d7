#include "ui/windows/PageWindow.h"

#include "ui/sound/PlaybackController.h"

namespace ui {

void PageWindow::OnCreate() {
    Frame().ButtonTapped.Add(*this, &PageWindow::OnBarButton);
}

void PageWindow::OnBarButton(NavBarButtonType type) {
    Playback().PlaySound(SoundType::button_click);
    if (type == NavBarButtonType::LeftArrowBack) ClosePage(Manager());
    if (type == NavBarButtonType::DoneText) ClosePages(Manager());
}

}  // namespace ui
