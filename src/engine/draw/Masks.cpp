#include "engine/draw/Masks.h"

namespace engine {

void ShapeMask::Fields(ShapeMask& self, Visitor& visit) {
    visit("showGraphic", self.ShowGraphic);
    visit("inverted", self.Inverted);
}

}  // namespace engine
