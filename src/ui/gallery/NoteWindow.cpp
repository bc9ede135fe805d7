#include "ui/gallery/NoteWindow.h"

namespace ui {

void NoteWindow::Fields(engine::Visitor& visit) {
    AbstractWindowViewController::Fields(visit);
    VISIT(_text, _done);
}

void NoteWindow::OnInit() {
    _done->OnClick.Add(*this, [this] { Manager().Back(); });
}

}  // namespace ui
