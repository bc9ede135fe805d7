#include "engine/draw/Canvas.h"

namespace engine {

void Canvas::Fields(Visitor& visit) {
    VISIT(Order, IsFree);
}

}  // namespace engine
