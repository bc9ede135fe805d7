#pragma once

#include "engine/layout/Rect.h"

namespace dailychallenge {

/// The star over the picture of a day's level: as full as the board was clear. From dailychallenge/star.
class ResultStar final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void Fill(float progress);

private:
    // The window shows the full star from below up to its own upper edge.
    engine::Ref<engine::Rect> _window, _full;
};

}  // namespace dailychallenge
