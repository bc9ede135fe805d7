#include "ui/effects/Gradient.h"

#include "ui/themes/ThemeManager.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

namespace ui {

namespace {

engine::Vec4 Between(const engine::Vec4& a, const engine::Vec4& b, float t) {
    using engine::Lerp;
    return {Lerp(a.X, b.X, t), Lerp(a.Y, b.Y, t), Lerp(a.Z, b.Z, t), Lerp(a.W, b.W, t)};
}

/// Mixes two colors. A completely transparent color only changes the alpha of the result.
engine::Color Mix(const engine::Color& a, const engine::Color& b, float t) {
    const float alpha = engine::Lerp(a.A, b.A, t);
    if (alpha <= 0) return a.WithAlpha(0);
    return engine::Lerp(a, b, t * b.A / alpha).WithAlpha(alpha);
}

/// Tells how far a point of the mesh lies along the direction in which the gradient's colors change: 0 at one
/// end of the mesh, 1 at the other.
class Way {
public:
    Way(const engine::MeshBuilder& mesh, float degrees) {
        const float angle = degrees * engine::Pi / 180;
        _direction = {-std::sin(angle), std::cos(angle)};
        // The gradient's colors always change upwards. Any other direction is reversed. A quarter turn counts
        // as a little more, so 90 and 270 degrees lead to the right, -90 and -270 to the left.
        if (std::cos(angle * 1.00001f) < 0) _direction = -_direction;
        float last = std::numeric_limits<float>::lowest();
        _first = std::numeric_limits<float>::max();
        for (const engine::Vertex& corner : mesh.Vertices) {
            const float at = corner.Position.Dot(_direction);
            _first = std::min(_first, at);
            last = std::max(last, at);
        }
        _length = last - _first;
    }
    /// The way of a directed gradient. It is as long as the rectangle is high or wide, also if it is slanted:
    /// then the corners at its ends lie before 0 and after 1.
    Way(const engine::Box& box, float degrees, bool ignoresRatio) {
        const engine::Vec2 size = box.Size();
        if (size.X <= 0 || size.Y <= 0) return;
        const float angle = degrees * engine::Pi / 180;
        engine::Vec2 shares{std::sin(angle), std::cos(angle)};
        if (!ignoresRatio) {
            shares.Y *= size.Y / size.X;
            shares = shares / shares.Length();
        }
        _direction = {shares.X / size.X, shares.Y / size.Y};
        _first = box.Center().Dot(_direction) - 0.5f;
        _length = 1;
    }

    float Of(const engine::Vertex& corner) const {
        return _length > 0 ? (corner.Position.Dot(_direction) - _first) / _length : 0;
    }

private:
    engine::Vec2 _direction;
    float _first = 0;
    float _length = 0;
};

enum class Keep { Both, Below };

/// Cuts triangles in two where a line crosses them. Afterwards each triangle is on one side of the line.
void Cut(engine::MeshBuilder& mesh, const Way& way, float position, Keep keep = Keep::Both) {
    const std::vector<std::uint32_t> triangles = std::exchange(mesh.Indices, {});
    const auto side = [&](std::uint32_t corner) {
        const float distance = way.Of(mesh.Vertices[corner]) - position;
        return std::abs(distance) < 1e-4f ? 0 : distance;
    };
    for (std::size_t first = 0; first + 2 < triangles.size(); first += 3) {
        std::vector<std::uint32_t> below, above;
        for (std::size_t i = 0; i < 3; ++i) {
            const std::uint32_t p = triangles[first + i], q = triangles[first + (i + 1) % 3];
            const float sideP = side(p), sideQ = side(q);
            if (sideP <= 0) below.push_back(p);
            if (sideP >= 0) above.push_back(p);
            if (sideP * sideQ >= 0) continue;
            const float t = sideP / (sideP - sideQ);
            engine::Vertex crossing = mesh.Vertices[p];
            crossing.Position = engine::Lerp(crossing.Position, mesh.Vertices[q].Position, t);
            crossing.Color = engine::Lerp(crossing.Color, mesh.Vertices[q].Color, t);
            crossing.Uv = Between(crossing.Uv, mesh.Vertices[q].Uv, t);
            const std::uint32_t added = mesh.AddVertex(crossing);
            below.push_back(added);
            above.push_back(added);
        }
        if (keep == Keep::Below) above.clear();
        for (const auto* part : {&below, &above}) {
            for (std::size_t i = 2; i < part->size(); ++i) {
                mesh.AddTriangle((*part)[0], (*part)[i - 1], (*part)[i]);
            }
        }
    }
}

}  // namespace

void GradientStop::Fields(engine::Visitor& visit) {
    VISIT(Position, Color, ColorKey);
}

void Gradient::Fields(engine::Visitor& visit) {
    VISIT(Kind, Angle, IgnoreRatio, PointsCount, VerticalMaximum, Stops);
}

void Gradient::SetStops(std::vector<GradientStop> stops) {
    Stops = std::move(stops);
    ApplyTheme();
}

void Gradient::SetColors(const engine::Color& top, const engine::Color& bottom) {
    Stops = {{0, bottom, {}}, {1, top, {}}};
    SetDirty();
}

void Gradient::OnCreate() {
    Themes().OnColorsChanged.Add(*this, &Gradient::ApplyTheme);
    ApplyTheme();
}

void Gradient::ApplyTheme() {
    for (GradientStop& stop : Stops) {
        if (!stop.ColorKey.empty()) {
            stop.Color = Themes().GetColor(stop.ColorKey, GetNode()).value_or(stop.Color);
        }
    }
    SetDirty();
}

engine::Color Gradient::ColorAt(float position) const {
    const auto next = std::ranges::find_if(
        Stops, [position](const GradientStop& stop) { return stop.Position >= position; });
    if (next == Stops.end()) return Stops.back().Color;
    if (next == Stops.begin()) return Stops.front().Color;
    const GradientStop& last = *std::prev(next);
    return Mix(last.Color, next->Color, (position - last.Position) / (next->Position - last.Position));
}

void Gradient::Modify(engine::MeshBuilder& mesh) {
    if (Stops.size() < 2) return;
    if (Kind != GradientKind::Radial) {
        BuildStraight(mesh);
    } else if (PointsCount >= 3) {
        BuildRadial(mesh);
    }
    if (VerticalMaximum < 1) Cut(mesh, Way(mesh, 0), VerticalMaximum, Keep::Below);
}

void Gradient::BuildStraight(engine::MeshBuilder& mesh) const {
    // A mesh with more corners than this isn't cut further: only its corners are colored.
    constexpr std::size_t mostCorners = 20'000;
    const Way way = Kind == GradientKind::Directed ? Way(engine::RectOf(GetNode()).Box(), Angle, IgnoreRatio)
                                                   : Way(mesh, Angle);
    for (const GradientStop& stop : Stops) {
        // Nothing is cut for the end colors: the mesh's own corners have them.
        const bool isBetween = stop.Position > 0 && stop.Position < 1;
        if (isBetween && mesh.Vertices.size() < mostCorners) Cut(mesh, way, stop.Position);
    }
    for (engine::Vertex& corner : mesh.Vertices) corner.Color = corner.Color * ColorAt(way.Of(corner));
}

void Gradient::BuildRadial(engine::MeshBuilder& mesh) const {
    const engine::Box box = engine::RectOf(GetNode()).Box();
    const engine::Vec2 half = box.Size() / 2;
    constexpr int mostPoints = 720;  // corners of a ring: two for each degree; more would only cost memory
    const auto count = static_cast<std::uint32_t>(std::min(PointsCount, mostPoints));
    const engine::Color own = mesh.Vertices.empty() ? engine::Color() : mesh.Vertices.front().Color;
    mesh.Clear();
    mesh.AddVertex(box.Center(), own * Stops.front().Color, {});
    for (std::size_t ring = 1; ring < Stops.size(); ++ring) {
        const std::uint32_t start = 1 + static_cast<std::uint32_t>(ring - 1) * count;
        for (std::uint32_t i = 0; i < count; ++i) {
            const float angle = 2 * engine::Pi * static_cast<float>(i) / static_cast<float>(count);
            const engine::Vec2 direction{std::cos(angle), std::sin(angle)};
            const float toEdge = half.X * half.Y / (half * engine::Vec2{direction.Y, direction.X}).Length();
            mesh.AddVertex(box.Center() + direction * toEdge * engine::Clamp01(Stops[ring].Position),
                own * Stops[ring].Color,
                {});
            const std::uint32_t next = (i + 1) % count;
            if (ring == 1) {
                mesh.AddTriangle(0, start + i, start + next);
            } else {
                mesh.AddQuad(start - count + i, start + i, start + next, start - count + next);
            }
        }
    }
}

}  // namespace ui
