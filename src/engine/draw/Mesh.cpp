#include "engine/draw/Mesh.h"

namespace engine {

void Mesh::Changed() {
    if (Positions.empty()) {
        _bounds = {};
        return;
    }
    Vec2 min = Positions.front(), max = min;
    for (const Vec2 at : Positions) {
        min = {std::min(min.X, at.X), std::min(min.Y, at.Y)};
        max = {std::max(max.X, at.X), std::max(max.Y, at.Y)};
    }
    _bounds = Box::FromMinMax(min, max);
}

}  // namespace engine
