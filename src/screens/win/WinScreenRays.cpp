#include "screens/win/WinScreenRays.h"

#include "engine/draw/Sharpness.h"

#include <cmath>
#include <numbers>

namespace screens {

using engine::Vec2;

namespace {

constexpr int RaysInAll = 32;  // every second one is short
constexpr float LongRay = 26, ShortRay = 10, RayThickness = 7;
constexpr float FromCard = 20, CornerAround = 44;
constexpr float UsualCardHeight = 210;  // the rays have the lengths above on a card of this height, in units
// The round ends of the rays are halves of a dot. This is the dot's width as a share of its picture's width.
// The rest of the picture is transparent, so that the edges of turned rays are smooth.
constexpr float DotInSprite = 0.75f;

struct Ray {
    Vec2 Start, Way;
};

/// The start and the direction of a ray in the upper right quarter. Rays start on a line around the card.
/// `along` is the way on this line from its top to the ray, and `half` is half the size of the line.
Ray RayAt(float along, Vec2 half, float corner) {
    const float top = half.X - corner, arc = corner * std::numbers::pi_v<float> / 2;
    Vec2 start{half.X, half.Y - corner - (along - top - arc)};
    // The direction straight away from the card's edge, as an angle from the vertical, clockwise.
    float outwards = std::numbers::pi_v<float> / 2;
    if (along < top) {
        start = {along, half.Y};
        outwards = 0;
    } else if (along < top + arc) {
        outwards = (along - top) / corner;
        start = Vec2{top, half.Y - corner} + Vec2{std::sin(outwards), std::cos(outwards)} * corner;
    }
    // The direction is between that of parallel rays, like a comb, and that of rays from one point, like a
    // star.
    const float angle = engine::Lerp(outwards, std::atan2(start.X, start.Y), 0.6f);
    return {start, {std::sin(angle), std::cos(angle)}};
}

}  // namespace

void WinScreenRays::Fields(engine::Visitor& visit) {
    Graphic::Fields(visit);
    VISIT(_dot);
}

void WinScreenRays::LeaveOutBelow(int count) {
    _leftOut = count;
    MarkDirty();
}

void WinScreenRays::BuildMesh(engine::MeshBuilder& mesh) {
    const engine::Box card = RectNow().Box();
    const float unit = card.Height / UsualCardHeight;
    if (unit <= 0) return;
    const float thickness = RayThickness * unit / DotInSprite;
    _shown = _dot->At(thickness / _dot->Size.X * engine::Sharpness().PixelsPerUnit());

    const Vec2 half = card.Size() / 2 + Vec2{FromCard, FromCard} * unit;
    const float corner = CornerAround * unit;
    const float quarter = half.X + half.Y - (2 - std::numbers::pi_v<float> / 2) * corner;
    for (int i = 0; i < RaysInAll; ++i) {
        const int fromBottom = std::abs(i - RaysInAll / 2);
        if (2 * fromBottom < _leftOut) continue;
        // The other quarters are mirror images of the first one.
        const int fromTop = std::min(i, RaysInAll - i);
        const int step = std::min(fromTop, RaysInAll / 2 - fromTop);
        const Vec2 side{i > RaysInAll / 2 ? -1.0f : 1.0f, fromTop > RaysInAll / 4 ? -1.0f : 1.0f};
        auto [start, way] = RayAt(quarter * static_cast<float>(step) / (RaysInAll / 4), half, corner);
        start = card.Center() + start * side;
        way = way * side;

        const Vec2 across = Vec2{-way.Y, way.X} * (thickness / 2), end = way * (thickness / 2);
        const Vec2 tip = start + way * ((i % 2 == 0 ? LongRay : ShortRay) * unit);
        const Vec2 places[] = {start - end, start, tip, tip + end};
        const float cuts[] = {0, 0.5f, 0.5f, 1};
        const auto first = static_cast<std::uint32_t>(mesh.Vertices.size());
        for (int k = 0; k < 4; ++k) {
            const float u = _shown.Uv.X + cuts[k] * _shown.Uv.Width;
            mesh.AddVertex(places[k] - across, Color, {u, _shown.Uv.Y});
            mesh.AddVertex(places[k] + across, Color, {u, _shown.Uv.Y + _shown.Uv.Height});
        }
        for (std::uint32_t k = first; k < first + 6; k += 2) mesh.AddQuad(k, k + 1, k + 3, k + 2);
    }
}

}  // namespace screens
