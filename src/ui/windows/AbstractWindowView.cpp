#include "ui/windows/AbstractWindowView.h"

namespace ui {

void AbstractWindowView::Fields(AbstractWindowView& self, engine::Visitor& visit) {
    WindowRoot::Fields(self, visit);
    visit("orientation", self._orientation);
}

void AbstractWindowView::Unsubscribe() {
    SetRootTouchable(false);
    OnUnsubscribe();
}

void AbstractWindowView::Unload() {
    OnUnload();
    engine::Destroy(GetNode());
}

void AbstractWindowView::OnDestroy() {
    if (const Callback callback = std::exchange(_finalizeCallback, {})) callback();
}

}  // namespace ui
