#pragma once

#include "engine/layout/RowColumn.h"

namespace screens {

/// Turned tablets have the boosters beside the sheet: each in the middle of what is free on its side.
/// It stands on the node that holds the sheet and is as wide as the window.
class BesideSheet final : public engine::Component {
public:
    void Fields(engine::Visitor& visit) { VISIT(_sheet, _boosters); }

    void OnResized() override;

private:
    engine::Ref<engine::Rect> _sheet;
    engine::Ref<engine::Row> _boosters;
};

}  // namespace screens
