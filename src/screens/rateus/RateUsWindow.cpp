#include "screens/rateus/RateUsWindow.h"

#include "services/rateus/RateUsController.h"

namespace screens {

void RateUsWindowController::Fields(engine::Visitor& visit) {
    AbstractWindowViewController::Fields(visit);
    VISIT(_yes, _no);
}

void RateUsWindowController::OnInit() {
    _yes->OnClick.Add(*this, [this] {
        if (RateUs().OpenAppInStore()) RateUs().Controller().SetAsRated();
        Answer(Type::custom, _placement, Action::yes);
    });
    _no->OnClick.Add(*this, [this] { Answer(Type::custom, _placement, Action::no); });
}

}  // namespace screens
