#include "engine/layout/LayoutGroup.h"

namespace engine {

void LayoutGroup::Fields(Visitor& visit) {
    VISIT(Padding);
}

float LayoutGroup::InnerLength(Axis axis) const {
    return Part(Get<Rect>()->Size(), axis) - PaddingAlong(axis);
}

}  // namespace engine
