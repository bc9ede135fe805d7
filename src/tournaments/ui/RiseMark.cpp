#include "tournaments/ui/RiseMark.h"

#include <cstdlib>
#include <string>

namespace tournaments {

void RiseMark::Side::Fields(Side& self, engine::Visitor& visit) {
    visit("mark", self.Mark);
    visit("places", self.Places);
}

void RiseMark::Fields(RiseMark& self, engine::Visitor& visit) {
    visit("up", self._up);
    visit("down", self._down);
}

void RiseMark::Show(int places) {
    GetNode().SetActive(places != 0);
    _up.Mark->SetActive(places > 0);
    _down.Mark->SetActive(places < 0);
    (places > 0 ? _up : _down).Places->SetText(std::to_string(std::abs(places)));
}

}  // namespace tournaments
