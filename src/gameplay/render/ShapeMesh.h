#pragma once

#include "engine/draw/Mesh.h"

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace gameplay {

/// A shape that is drawn many times: it is made once and only placed later. It points to the right.
struct Shape {
    std::vector<engine::MeshCorner> Corners;
    std::vector<std::uint32_t> Triangles;

    /// The part of a disc that lies in a box. The disc has radius 1 and its middle is the origin.
    static Shape Disc(engine::Vec2 min, engine::Vec2 max);
    /// A triangle with rounded corners. The radius is at most that of the largest circle in the triangle.
    static Shape Triangle(const std::array<engine::Vec2, 3>& corners, float radius);
};

/// Adds shapes to a mesh, after those that it has already. Colors are in the form of `Color::ToBytes`.
class ShapePen {
public:
    explicit ShapePen(engine::Mesh& mesh) : _mesh(mesh) {}

    /// `direction` is the way that the shape points, with length 1.
    void Add(const Shape& shape, engine::Vec2 at, engine::Vec2 direction, float scale, std::uint32_t color);
    /// A straight line with flat ends. `side` is the way from its middle line to its edge, and `radius` is
    /// the length of that way.
    void AddLine(engine::Vec2 from, engine::Vec2 to, engine::Vec2 side, float radius, std::uint32_t color);

private:
    engine::Mesh& _mesh;
};

/// Many shapes in one mesh. Only changed shapes are built again, all others are copied.
class ShapeMesh {
public:
    ShapeMesh() { _mesh->IsSmooth = true; }
    const std::shared_ptr<engine::Mesh>& Mesh() const { return _mesh; }
    void Update(std::size_t count,
        const std::function<bool(std::size_t)>& isDirty,
        const std::function<void(std::size_t, ShapePen&)>& build);

private:
    struct End {  // the end of one shape's part of the mesh
        std::size_t Corners = 0, Triangles = 0;
    };
    std::shared_ptr<engine::Mesh> _mesh = std::make_shared<engine::Mesh>();
    engine::Mesh _last;  // the mesh before the last change; its memory is used again
    std::vector<End> _ends, _lastEnds;
};

}  // namespace gameplay
