#include "dailychallenge/ResultStar.h"

namespace dailychallenge {

void ResultStar::Fields(ResultStar& self, engine::Visitor& visit) {
    visit("window", self._window);
}

void ResultStar::Fill(float progress) {
    _window->Anchors.Max.Y = progress;
}

}  // namespace dailychallenge
