#include "ui/windows/AbstractWindowView.h"

namespace ui {

void AbstractWindowView::Fields(engine::Visitor& visit) {
    WindowRoot::Fields(visit);
    VISIT(_orientation);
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
