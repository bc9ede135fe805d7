#include "engine/layout/LayoutGroup.h"

namespace engine {

void LayoutGroup::Fields(LayoutGroup& self, Visitor& visit) {
    visit("padding", self.Padding);
}

float LayoutGroup::InnerLength(Axis axis) const {
    return Part(Get<Rect>()->Size(), axis) - PaddingAlong(axis);
}

}  // namespace engine
