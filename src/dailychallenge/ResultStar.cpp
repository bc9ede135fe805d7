#include "dailychallenge/ResultStar.h"

namespace dailychallenge {

void ResultStar::Fields(engine::Visitor& visit) {
    VISIT(_window, _full);
}

void ResultStar::Fill(float progress) {
    _window->Anchors.Max.Y = progress;
    if (progress > 0) _full->Anchors.Max.Y = 1 / progress;  // the full star keeps its height
}

}  // namespace dailychallenge
