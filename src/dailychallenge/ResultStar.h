#pragma once

#include "engine/layout/Rect.h"

namespace dailychallenge {

/// The star over the picture of a day's level: as full as the board was clear. From dailychallenge/star.
class ResultStar final : public engine::Component {
public:
    static void Fields(ResultStar& self, engine::Visitor& visit);

    void Fill(float progress);

private:
    engine::Ref<engine::Rect> _window, _full;
};

}  // namespace dailychallenge
