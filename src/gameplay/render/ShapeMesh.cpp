#include "gameplay/render/ShapeMesh.h"

#include <cmath>
#include <utility>

namespace gameplay {

using engine::Color;
using engine::Vec2;

Shape Shape::Sector(float from, float to, int steps) {
    Shape shape;
    shape.Corners.push_back({});
    for (int i = 0; i <= steps; ++i) {
        const float angle = from + (to - from) * static_cast<float>(i) / static_cast<float>(steps);
        shape.Corners.push_back({std::cos(angle), std::sin(angle)});
    }
    for (std::uint32_t i = 1; i <= static_cast<std::uint32_t>(steps); ++i) {
        shape.Triangles.insert(shape.Triangles.end(), {0, i + 1, i});
    }
    return shape;
}

Shape Shape::Around(const std::vector<Vec2>& outline) {
    Shape shape;
    Vec2 middle;
    for (const Vec2 point : outline) middle += point / static_cast<float>(outline.size());
    shape.Corners.push_back(middle);
    shape.Corners.insert(shape.Corners.end(), outline.begin(), outline.end());
    const auto count = static_cast<std::uint32_t>(outline.size());
    for (std::uint32_t i = 1; i <= count; ++i) {
        shape.Triangles.insert(shape.Triangles.end(), {0, 1 + i % count, i});
    }
    return shape;
}

void ShapePen::Add(const Shape& shape, Vec2 at, Vec2 direction, float scale, const Color& color) {
    const auto first = static_cast<std::uint32_t>(_mesh.Positions.size());
    const Vec2 along = direction * scale;
    _mesh.Positions.resize(first + shape.Corners.size());
    Vec2* corner = &_mesh.Positions[first];
    for (const Vec2 point : shape.Corners) {
        *corner++ = {
            at.X + point.X * along.X - point.Y * along.Y, at.Y + point.X * along.Y + point.Y * along.X};
    }
    _mesh.Colors.resize(_mesh.Positions.size(), color);
    const std::size_t start = _mesh.Indices.size();
    _mesh.Indices.resize(start + shape.Triangles.size());
    std::uint32_t* index = &_mesh.Indices[start];
    for (const std::uint32_t number : shape.Triangles) *index++ = first + number;
}

void ShapePen::AddQuad(Vec2 a, Vec2 b, Vec2 c, Vec2 d, const Color& color) {
    const auto first = static_cast<std::uint32_t>(_mesh.Positions.size());
    _mesh.Positions.insert(_mesh.Positions.end(), {a, b, c, d});
    _mesh.Colors.resize(_mesh.Positions.size(), color);
    _mesh.Indices.insert(_mesh.Indices.end(), {first, first + 1, first + 2, first + 2, first + 1, first + 3});
}

void ShapeMesh::Update(std::size_t count,
    const std::function<bool(std::size_t)>& isDirty,
    const std::function<void(std::size_t, ShapePen&)>& build) {
    std::swap(_last.Positions, _mesh->Positions);
    std::swap(_last.Colors, _mesh->Colors);
    std::swap(_last.Indices, _mesh->Indices);
    std::swap(_lastEnds, _ends);
    _mesh->Clear();
    _ends.clear();
    ShapePen pen(*_mesh);
    for (std::size_t i = 0; i < count; ++i) {
        if (i >= _lastEnds.size() || isDirty(i)) {
            build(i, pen);
        } else {
            const End from = i == 0 ? End{} : _lastEnds[i - 1], to = _lastEnds[i];
            const auto copy = [](auto& target, const auto& source, std::size_t start, std::size_t end) {
                target.insert(target.end(),
                    source.begin() + static_cast<std::ptrdiff_t>(start),
                    source.begin() + static_cast<std::ptrdiff_t>(end));
            };
            const auto first = static_cast<std::uint32_t>(_mesh->Positions.size());
            const std::size_t start = _mesh->Indices.size();
            copy(_mesh->Positions, _last.Positions, from.Corners, to.Corners);
            copy(_mesh->Colors, _last.Colors, from.Corners, to.Corners);
            copy(_mesh->Indices, _last.Indices, from.Triangles, to.Triangles);
            const std::uint32_t shift = first - static_cast<std::uint32_t>(from.Corners);
            if (shift != 0) {
                for (std::size_t k = start; k < _mesh->Indices.size(); ++k) _mesh->Indices[k] += shift;
            }
        }
        _ends.push_back({_mesh->Positions.size(), _mesh->Indices.size()});
    }
    _mesh->Changed();
}

}  // namespace gameplay
