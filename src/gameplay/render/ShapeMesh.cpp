#include "gameplay/render/ShapeMesh.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace gameplay {

using engine::MeshCorner;
using engine::Vec2;

namespace {

constexpr std::uint32_t White = 0xFFFFFFFF;

Vec2 Direction(Vec2 v) {
    return v / v.Length();
}

}  // namespace

Shape Shape::Disc(Vec2 min, Vec2 max) {
    Shape shape;
    for (const Vec2 at : {min, {max.X, min.Y}, {min.X, max.Y}, max})
        shape.Corners.push_back({at, White, at, 1});
    shape.Triangles = {0, 1, 2, 2, 1, 3};
    return shape;
}

Shape Shape::Triangle(const std::array<Vec2, 3>& corners, float radius) {
    // The middle of the largest circle in the triangle is equally far from all edges.
    std::array<float, 3> opposite;  // for each corner the length of the opposite edge
    for (std::size_t i = 0; i < 3; ++i) opposite[i] = (corners[(i + 1) % 3] - corners[(i + 2) % 3]).Length();
    const float around = opposite[0] + opposite[1] + opposite[2];
    const Vec2 middle =
        (corners[0] * opposite[0] + corners[1] * opposite[1] + corners[2] * opposite[2]) / around;
    const Vec2 first = corners[1] - corners[0], second = corners[2] - corners[0];
    const float largest = std::abs(first.X * second.Y - first.Y * second.X) / around;
    radius = std::clamp(radius, 1e-4f, largest * 0.999f);

    Shape shape;
    shape.Corners.push_back({middle, White, {}, largest});
    for (std::size_t i = 0; i < 3; ++i) {
        const Vec2 corner = corners[i];
        // A corner is rounded by a smaller circle. Its middle lies on the line from the corner to the middle
        // of the largest circle in the triangle.
        const Vec2 center = corner + (middle - corner) * (radius / largest);
        for (const Vec2 other : {corners[(i + 2) % 3], corners[(i + 1) % 3]}) {
            const Vec2 along = Direction(other - corner);
            const Vec2 touched = corner + along * (center - corner).Dot(along);
            shape.Corners.push_back({touched, White, Direction(touched - center) * largest, largest});
        }
        for (const std::size_t touched : {5 * i + 1, 5 * i + 2}) {
            const Vec2 at = shape.Corners[touched].At;
            shape.Corners.push_back({at, White, at - center, radius});
        }
        shape.Corners.push_back({corner, White, corner - center, radius});
        const auto start = static_cast<std::uint32_t>(5 * i + 1);
        const std::uint32_t next = (start + 5) % 15;
        shape.Triangles.insert(shape.Triangles.end(),
            {0, start, start + 1, 0, start + 1, next, start + 2, start + 3, start + 4});
    }
    return shape;
}

void ShapePen::Add(const Shape& shape, Vec2 at, Vec2 direction, float scale, std::uint32_t color) {
    const auto first = static_cast<std::uint32_t>(_mesh.Corners.size());
    const Vec2 along = direction * scale;
    const auto turned = [along](Vec2 way) {
        return Vec2{way.X * along.X - way.Y * along.Y, way.X * along.Y + way.Y * along.X};
    };
    for (const MeshCorner& corner : shape.Corners) {
        _mesh.Corners.push_back(
            {at + turned(corner.At), color, turned(corner.FromMiddle), corner.Radius * scale});
    }
    for (const std::uint32_t number : shape.Triangles) _mesh.Indices.push_back(first + number);
}

void ShapePen::AddLine(Vec2 from, Vec2 to, Vec2 side, float radius, std::uint32_t color) {
    const auto first = static_cast<std::uint32_t>(_mesh.Corners.size());
    _mesh.Corners.insert(_mesh.Corners.end(),
        {{from + side, color, side, radius},
            {from - side, color, -side, radius},
            {to + side, color, side, radius},
            {to - side, color, -side, radius}});
    _mesh.Indices.insert(_mesh.Indices.end(), {first, first + 1, first + 2, first + 2, first + 1, first + 3});
}

void ShapeMesh::Update(std::size_t count,
    const std::function<bool(std::size_t)>& isDirty,
    const std::function<void(std::size_t, ShapePen&)>& build) {
    std::swap(_last.Corners, _mesh->Corners);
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
            const auto first = static_cast<std::uint32_t>(_mesh->Corners.size());
            const std::size_t start = _mesh->Indices.size();
            copy(_mesh->Corners, _last.Corners, from.Corners, to.Corners);
            copy(_mesh->Indices, _last.Indices, from.Triangles, to.Triangles);
            const std::uint32_t shift = first - static_cast<std::uint32_t>(from.Corners);
            if (shift != 0) {
                for (std::size_t k = start; k < _mesh->Indices.size(); ++k) _mesh->Indices[k] += shift;
            }
        }
        _ends.push_back({_mesh->Corners.size(), _mesh->Indices.size()});
    }
    _mesh->Changed();
}

}  // namespace gameplay
