#include "engine/draw/Canvas.h"

namespace engine {

void Canvas::Fields(Canvas& self, Visitor& visit) {
    visit("order", self.Order);
}

}  // namespace engine
