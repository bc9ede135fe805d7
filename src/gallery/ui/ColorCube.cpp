#include "gallery/ui/ColorCube.h"

#include "engine/assets/Assets.h"
#include "ui/themes/ThemeManager.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace gallery {

void ColorCube::Fields(engine::Visitor& visit) {
    Graphic::Fields(visit);
    VISIT(_lineSize, _pointSize, _turn);
}

void ColorCube::OnCreate() {
    ui::Themes().OnColorsChanged.Add(*this, [this] { MarkDirty(); });
}

void ColorCube::OnDrag(engine::PointerEvent& event) {
    constexpr float degreesPerPixel = 0.15f;
    _turn = _turn + event.Movement * degreesPerPixel;
    MarkDirty();
}

ColorCube::Place ColorCube::PlaceOf(const engine::Color& color) const {
    // The side of the cube. It is so small that no corner leaves the rectangle, however the cube is turned.
    const float side = std::min(Size().X, Size().Y) / std::sqrt(3.0f);
    const Place place{(color.R - 0.5f) * side, (color.G - 0.5f) * side, (color.B - 0.5f) * side};
    const float about = _turn.X * engine::Pi / 180, over = _turn.Y * engine::Pi / 180;
    const float x = place.X * std::cos(about) + place.Z * std::sin(about);
    const float depth = place.Z * std::cos(about) - place.X * std::sin(about);
    return {x,
        place.Y * std::cos(over) + depth * std::sin(over),
        depth * std::cos(over) - place.Y * std::sin(over)};
}

void ColorCube::AddLine(engine::MeshBuilder& mesh, const engine::Color& from, const engine::Color& to) const {
    const engine::Vec2 start = PlaceOf(from).OnScreen(), end = PlaceOf(to).OnScreen();
    const engine::Vec2 way = end - start;
    const float length = std::max(way.Length(), 0.001f);
    const engine::Vec2 aside = engine::Vec2{-way.Y, way.X} * (_lineSize / 2 / length);
    const std::uint32_t corner = mesh.AddVertex(start - aside, from, {});
    mesh.AddVertex(start + aside, from, {});
    mesh.AddVertex(end + aside, to, {});
    mesh.AddVertex(end - aside, to, {});
    mesh.AddQuad(corner, corner + 1, corner + 2, corner + 3);
}

void ColorCube::AddPoint(engine::MeshBuilder& mesh, const engine::Color& color) const {
    constexpr std::uint32_t corners = 24;
    const engine::Vec2 middle = PlaceOf(color).OnScreen();
    const std::uint32_t first = mesh.AddVertex(middle, color.WithAlpha(1), {});
    for (std::uint32_t i = 0; i < corners; ++i) {
        const float angle = 2 * engine::Pi * static_cast<float>(i) / corners;
        const engine::Vec2 edge = engine::Vec2{std::cos(angle), std::sin(angle)} * (_pointSize / 2);
        mesh.AddVertex(middle + edge, color.WithAlpha(1), {});
        mesh.AddTriangle(first, first + 1 + i, first + 1 + (i + 1) % corners);
    }
}

void ColorCube::BuildMesh(engine::MeshBuilder& mesh) {
    for (const float a : {0.0f, 1.0f}) {
        for (const float b : {0.0f, 1.0f}) {
            AddLine(mesh, {0, a, b}, {1, a, b});
            AddLine(mesh, {a, 0, b}, {a, 1, b});
            AddLine(mesh, {a, b, 0}, {a, b, 1});
        }
    }
    const auto catalog = engine::Assets().Get<ui::ThemesCatalog>("themes/catalog");
    const ui::ThemeSettings* theme = catalog->Find(ui::Themes().Theme());
    if (!theme) return;
    std::vector<engine::Color> colors;
    for (const auto& [name, color] : theme->Colors) colors.push_back(color);
    std::ranges::sort(colors, std::greater(), [this](const engine::Color& color) {
        return PlaceOf(color).Z;  // the nearest point is drawn last
    });
    for (const engine::Color& color : colors) AddPoint(mesh, color);
}

}  // namespace gallery
