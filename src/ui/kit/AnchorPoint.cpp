#include "ui/kit/AnchorPoint.h"

#include <utility>

namespace ui {

void AnchorPoint::OnLate(float) {
    const auto corners = AnchorTransform().WorldCorners();
    const bool hasMoved = std::exchange(_corners, corners) != corners;
    if (std::exchange(_isDirty, false) || hasMoved) HasChanged.Raise();
}

}  // namespace ui
