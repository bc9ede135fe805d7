#include "tournaments/ui/RiseMark.h"

#include <cstdlib>
#include <string>

namespace tournaments {

void RiseMark::Side::Fields(engine::Visitor& visit) {
    VISIT(Mark, Places);
}

void RiseMark::Fields(engine::Visitor& visit) {
    VISIT(_up, _down);
}

void RiseMark::Show(int places) {
    GetNode().SetActive(places != 0);
    _up.Mark->SetActive(places > 0);
    _down.Mark->SetActive(places < 0);
    (places > 0 ? _up : _down).Places->SetText(std::to_string(std::abs(places)));
}

}  // namespace tournaments
