#include "proverb/ProverbWindow.h"

namespace proverb {

void ProverbWindow::Fields(ProverbWindow& self, engine::Visitor& visit) {
    AbstractWindowViewController::Fields(self, visit);
    visit("saying", self._saying);
    visit("done", self._done);
}

void ProverbWindow::OnInit() {
    _done->OnClick.Add(*this, [this] { Manager().Back(); });
}

}  // namespace proverb
