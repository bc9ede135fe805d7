#include "engine/layout/LayoutElement.h"

namespace engine {

void LayoutElement::Fields(LayoutElement& self, Visitor& visit) {
    visit("min", self.Min);
    visit("preferred", self.Preferred);
    visit("flexible", self.Flexible);
    visit("priority", self.Priority);
    visit("ignore", self.Ignore);
}

LayoutWishes LayoutElement::Wishes(Axis axis) {
    if (axis == Axis::Horizontal) return {Min.X, Preferred.X, Flexible.X};
    return {Min.Y, Preferred.Y, Flexible.Y};
}

}  // namespace engine
