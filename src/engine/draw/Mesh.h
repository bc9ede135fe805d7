#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <vector>

namespace engine {

/// Coloured triangles of a game's own making, such as a board full of arrows. Shared by handle; never culled
/// by winding. Call `Changed` after writing.
class Mesh {
public:
    std::vector<Vec2> Positions;
    std::vector<Color> Colors;  // one for each position
    std::vector<std::uint32_t> Indices;

    void Clear() {
        Positions.clear();
        Colors.clear();
        Indices.clear();
    }
    /// Finds the bounds anew.
    void Changed();
    const Box& Bounds() const { return _bounds; }

private:
    Box _bounds;
};

}  // namespace engine
