#include "proverb/ProverbWindow.h"

namespace proverb {

void ProverbWindow::Fields(engine::Visitor& visit) {
    AbstractWindowViewController::Fields(visit);
    VISIT(_saying, _done);
}

void ProverbWindow::OnInit() {
    _done->OnClick.Add(*this, [this] { Manager().Back(); });
}

}  // namespace proverb
