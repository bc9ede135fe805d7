#include "screens/rateus/RateUsWindow.h"

#include "services/rateus/RateUsController.h"

namespace screens {

void RateUsWindowController::Fields(RateUsWindowController& self, engine::Visitor& visit) {
    AbstractWindowViewController::Fields(self, visit);
    visit("yes", self._yes);
    visit("no", self._no);
}

void RateUsWindowController::OnInit() {
    _yes->OnClick.Add(*this, [this] {
        if (RateUs().OpenAppInStore()) RateUs().Controller().SetAsRated();
        Answer(Type::custom, _placement, Action::yes);
    });
    _no->OnClick.Add(*this, [this] { Answer(Type::custom, _placement, Action::no); });
}

}  // namespace screens
