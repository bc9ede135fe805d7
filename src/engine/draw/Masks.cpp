#include "engine/draw/Masks.h"

namespace engine {

void ClipRect::Fields(Visitor& visit) {
    VISIT(Around);
}

void ShapeMask::Fields(Visitor& visit) {
    VISIT(ShowGraphic, Inverted);
}

}  // namespace engine
