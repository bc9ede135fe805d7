#include "ui/gallery/NoteWindow.h"

namespace ui {

void NoteWindow::Fields(NoteWindow& self, engine::Visitor& visit) {
    AbstractWindowViewController::Fields(self, visit);
    visit("text", self._text);
    visit("done", self._done);
}

void NoteWindow::OnInit() {
    _done->OnClick.Add(*this, [this] { Manager().Back(); });
}

}  // namespace ui
