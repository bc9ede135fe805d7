#include "engine/layout/LayoutElement.h"

namespace engine {

void LayoutElement::Fields(Visitor& visit) {
    VISIT(Min, Preferred, Flexible, Priority, Ignore);
}

LayoutWishes LayoutElement::Wishes(Axis axis) {
    if (axis == Axis::Horizontal) return {Min.X, Preferred.X, Flexible.X};
    return {Min.Y, Preferred.Y, Flexible.Y};
}

}  // namespace engine
