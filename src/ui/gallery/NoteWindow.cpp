#include "ui/gallery/NoteWindow.h"

namespace ui {

void NoteWindow::Fields(NoteWindow& self, engine::Visitor& visit) {
    AbstractWindowViewController::Fields(self, visit);
    visit("text", self._text);
    visit("done", self._done);
}

void NoteWindow::OnSubscribe() {
    _done->OnClick.Add(*this, [this] { Manager().Back(); });
}

void NoteWindow::OnUnsubscribe() {
    _done->OnClick.RemoveAll(*this);
}

}  // namespace ui
