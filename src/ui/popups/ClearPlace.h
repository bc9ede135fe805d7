#pragma once

#include "engine/layout/Rect.h"
#include "engine/layout/RowColumn.h"

namespace ui {

/// Chooses the height at which a popup's panel is placed, so that it doesn't cover half of a button in the
/// windows below: each button is either free or hidden. The panel is as near to the middle as possible. While
/// a soft keyboard is open, the panel keeps its place. The component is on the row or column around the
/// panel.
class ClearPlace final : public engine::Component {
public:
    using Needs = engine::With<engine::Rect>;

    void OnEnable() override { _placedFor = {}; }  // there may be other windows below than the last time
    void OnLate(float) override;

private:
    // The heights of the area and of the panel in it, for which the panel's place was chosen.
    engine::Vec2 _placedFor;
    int _looks = 0;  // how many more times the place is checked
};

}  // namespace ui
