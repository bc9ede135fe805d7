#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <vector>

namespace engine {

struct Vec4 {
    float X = 0, Y = 0, Z = 0, W = 0;
    constexpr bool operator==(const Vec4&) const = default;
};

/// A vertex of a graphic's mesh, in the graphic's own space. Its color has straight alpha; the batch
/// premultiplies it.
struct Vertex {
    Vec2 Position;
    engine::Color Color;
    Vec4 Uv;  // X, Y: a place in the picture; Z, W: for images, the place in the rectangle; all 0..1
};

/// Collects the triangles of one graphic. Mesh effects change them here.
class MeshBuilder {
public:
    std::vector<Vertex> Vertices;
    std::vector<std::uint32_t> Indices;

    std::uint32_t AddVertex(const Vertex& vertex) {
        Vertices.push_back(vertex);
        return static_cast<std::uint32_t>(Vertices.size() - 1);
    }
    std::uint32_t AddVertex(Vec2 position, Color color, Vec2 uv) {
        return AddVertex(Vertex{position, color, {uv.X, uv.Y, 0, 0}});
    }
    void AddTriangle(std::uint32_t a, std::uint32_t b, std::uint32_t c) {
        Indices.insert(Indices.end(), {a, b, c});
    }
    /// Adds the two triangles (a, b, c) and (c, d, a).
    void AddQuad(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
        Indices.insert(Indices.end(), {a, b, c, c, d, a});
    }
    /// Adds an upright box that shows the part `uv` of the graphic's picture.
    void AddBox(Box box, Color color, Box uv) {
        const std::uint32_t a = AddVertex(Vec2{box.X, box.Y}, color, {uv.X, uv.Y});
        AddVertex(Vec2{box.X, box.Y + box.Height}, color, {uv.X, uv.Y + uv.Height});
        AddVertex(Vec2{box.X + box.Width, box.Y + box.Height}, color, {uv.X + uv.Width, uv.Y + uv.Height});
        AddVertex(Vec2{box.X + box.Width, box.Y}, color, {uv.X + uv.Width, uv.Y});
        AddQuad(a, a + 1, a + 2, a + 3);
    }
    void Clear() {
        Vertices.clear();
        Indices.clear();
    }
};

}  // namespace engine
