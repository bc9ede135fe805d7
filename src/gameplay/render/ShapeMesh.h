#pragma once

#include "engine/draw/Mesh.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace gameplay {

/// A form that is drawn again and again: made once, then only placed. It looks to the right and has size 1.
struct Shape {
    std::vector<engine::Vec2> Corners;
    std::vector<std::uint32_t> Triangles;

    /// A part of a disc of radius 1 around the origin, between two angles (radians).
    static Shape Sector(float from, float to, int steps);
    /// An outline around a point inside it.
    static Shape Around(const std::vector<engine::Vec2>& outline);
};

/// Adds triangles behind those that a mesh has already.
class ShapePen {
public:
    explicit ShapePen(engine::Mesh& mesh) : _mesh(mesh) {}

    /// `direction` is what the shape looks along, of length 1.
    void Add(
        const Shape& shape, engine::Vec2 at, engine::Vec2 direction, float scale, const engine::Color& color);
    /// Between two edges: (a, b) and (c, d).
    void AddQuad(engine::Vec2 a, engine::Vec2 b, engine::Vec2 c, engine::Vec2 d, const engine::Color& color);

private:
    engine::Mesh& _mesh;
};

/// The triangles of many shapes in one mesh. Only those that changed are built anew, the others are copied.
class ShapeMesh {
public:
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
