#include "gallery/ui/NoteWindow.h"

namespace gallery {

void NoteWindow::Fields(engine::Visitor& visit) {
    ui::AbstractWindowViewController::Fields(visit);
    VISIT(_text, _done);
}

void NoteWindow::OnInit() {
    _done->OnClick.Add(*this, [this] { Manager().Back(); });
}

}  // namespace gallery
