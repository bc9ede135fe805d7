#pragma once

#include "engine/draw/Mesh.h"

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace gameplay {

/// A form that is drawn again and again: made once, then only placed. It looks to the right and has size 1.
struct Shape {
    std::vector<engine::MeshCorner> Corners;
    std::vector<std::uint32_t> Triangles;

    /// The part of the disc of radius 1 around the origin that lies in a box.
    static Shape Disc(engine::Vec2 min, engine::Vec2 max);
    /// With rounded corners. The radius is at most that of the largest circle in it.
    static Shape Triangle(const std::array<engine::Vec2, 3>& corners, float radius);
};

/// Adds shapes behind those that a mesh has already. Colours are as Color::ToBytes has them.
class ShapePen {
public:
    explicit ShapePen(engine::Mesh& mesh) : _mesh(mesh) {}

    /// `direction` is what the shape looks along, of length 1.
    void Add(const Shape& shape, engine::Vec2 at, engine::Vec2 direction, float scale, std::uint32_t color);
    /// A straight line with flat ends. `side` leads from its middle to its edge and is `radius` long.
    void AddLine(engine::Vec2 from, engine::Vec2 to, engine::Vec2 side, float radius, std::uint32_t color);

private:
    engine::Mesh& _mesh;
};

/// Many shapes in one mesh. Only those that changed are built anew, the others are copied.
class ShapeMesh {
public:
    ShapeMesh() { _mesh->IsSmooth = true; }
    const std::shared_ptr<engine::Mesh>& Mesh() const { return _mesh; }
    void Update(std::size_t count,
        const std::function<bool(std::size_t)>& isDirty,
        const std::function<void(std::size_t, ShapePen&)>& build);

private:
    struct End {  // of one shape's part of the mesh
        std::size_t Corners = 0, Triangles = 0;
    };
    std::shared_ptr<engine::Mesh> _mesh = std::make_shared<engine::Mesh>();
    engine::Mesh _last;  // keeps its memory from one time to the next
    std::vector<End> _ends, _lastEnds;
};

}  // namespace gameplay
