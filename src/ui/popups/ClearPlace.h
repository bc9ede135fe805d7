#pragma once

#include "engine/layout/Rect.h"
#include "engine/layout/RowColumn.h"

namespace ui {

/// Beside the row or column around a popup's panel. The panel stands in the middle of the room, or as near to
/// it as leaves no button of the windows below half covered: it stays clear of each, or hides it. While a
/// soft keyboard takes room from below, it stands as before.
class ClearPlace final : public engine::Component {
public:
    using Needs = engine::With<engine::Rect>;

    void OnLate(float) override;

private:
    engine::Vec2 _placedFor;  // the room's height and the panel's
    int _looks = 0;           // how many more times it looks for its place
};

}  // namespace ui
