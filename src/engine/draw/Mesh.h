#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <vector>

namespace engine {

struct MeshCorner {
    Vec2 At;
    std::uint32_t Color = 0xFFFFFFFF;  // in the format of `Color::ToBytes`
    // The vector from the shape's middle to this corner, and the shape's radius. Only used by smooth meshes.
    Vec2 FromMiddle;
    float Radius = 0;
};

/// Colored triangles made by the game, such as a board full of arrows. Visuals share it by pointer. Triangles
/// show from both sides. Call `Changed` after writing.
class Mesh {
public:
    std::vector<MeshCorner> Corners;
    std::vector<std::uint32_t> Indices;
    /// If true, the triangles must form discs and thick lines. The graphics card then draws their edges
    /// smoothly. The middle of a disc is a point, that of a line is a line.
    bool IsSmooth = false;

    void Clear() {
        Corners.clear();
        Indices.clear();
    }
    /// Computes the box around the mesh again. Call this after writing its corners.
    void Changed();
    const Box& Bounds() const { return _bounds; }

private:
    Box _bounds;
};

}  // namespace engine
