#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <vector>

namespace engine {

struct MeshCorner {
    Vec2 At;
    std::uint32_t Color = 0xFFFFFFFF;  // as Color::ToBytes has it
    // In a smooth mesh: the way to here from the middle of a shape that ends so far from its middle.
    Vec2 FromMiddle;
    float Radius = 0;
};

/// Coloured triangles of a game's own making, such as a board full of arrows. Shared by handle; never culled
/// by winding. Call `Changed` after writing.
class Mesh {
public:
    std::vector<MeshCorner> Corners;
    std::vector<std::uint32_t> Indices;
    /// Its triangles only cover discs and thick lines, whose edges the card draws smoothly in a single
    /// sample. A disc's middle is a point, a line's middle a line.
    bool IsSmooth = false;

    void Clear() {
        Corners.clear();
        Indices.clear();
    }
    /// Finds the bounds anew.
    void Changed();
    const Box& Bounds() const { return _bounds; }

private:
    Box _bounds;
};

}  // namespace engine
