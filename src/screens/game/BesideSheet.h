#pragma once

#include "engine/layout/RowColumn.h"

namespace screens {

/// Places the boosters beside the sheet on turned tablets: each in the middle of the free room on its side.
/// The component is on the node that holds the sheet, which is as wide as the window.
class BesideSheet final : public engine::Component {
public:
    void Fields(engine::Visitor& visit) { VISIT(_sheet, _boosters); }

    void OnResized() override;

private:
    engine::Ref<engine::Rect> _sheet;
    engine::Ref<engine::Row> _boosters;
};

}  // namespace screens
