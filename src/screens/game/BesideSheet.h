#pragma once

#include "engine/layout/RowColumn.h"

namespace screens {

/// Places the boosters beside the sheet on turned tablets: each in the middle of the free room on its side.
/// The component is on the boosters' own row, so it hears of every size that their template sets again.
class BesideSheet final : public engine::Component {
public:
    void Fields(engine::Visitor& visit) { VISIT(_window, _sheet); }

    void OnResized() override;

private:
    engine::Ref<engine::Rect> _window, _sheet;
};

}  // namespace screens
