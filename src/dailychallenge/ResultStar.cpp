#include "dailychallenge/ResultStar.h"

namespace dailychallenge {

void ResultStar::Fields(engine::Visitor& visit) {
    VISIT(_window, _full);
}

void ResultStar::Fill(float progress) {
    _window->Anchors.Max.Y = progress;
    if (progress > 0) _full->Anchors.Max.Y = 1 / progress;  // as high as the empty one behind it
}

}  // namespace dailychallenge
