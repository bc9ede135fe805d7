#pragma once

#include "engine/layout/Rect.h"

namespace dailychallenge {

/// The star above the picture of a day's level, filled as far as the board was cleared. The template is
/// dailychallenge/star.
class ResultStar final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Fill(float progress);

private:
    // `_window` cuts off the upper part of the full star.
    engine::Ref<engine::Rect> _window, _full;
};

}  // namespace dailychallenge
