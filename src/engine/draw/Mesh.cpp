#include "engine/draw/Mesh.h"

namespace engine {

void Mesh::Changed() {
    if (Corners.empty()) {
        _bounds = {};
        return;
    }
    Vec2 min = Corners.front().At, max = min;
    for (const MeshCorner& corner : Corners) {
        min = {std::min(min.X, corner.At.X), std::min(min.Y, corner.At.Y)};
        max = {std::max(max.X, corner.At.X), std::max(max.Y, corner.At.Y)};
    }
    _bounds = Box::FromMinMax(min, max);
}

}  // namespace engine
