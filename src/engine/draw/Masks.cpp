#include "engine/draw/Masks.h"

namespace engine {

void ShapeMask::Fields(Visitor& visit) {
    VISIT(ShowGraphic, Inverted);
}

}  // namespace engine
