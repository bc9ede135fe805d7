#include "gallery/ui/ColorCube.h"

#include "engine/assets/Assets.h"
#include "engine/draw/Camera.h"
#include "engine/text/Label.h"
#include "ui/themes/ThemeManager.h"

#include <algorithm>
#include <cmath>
#include <string>

namespace gallery {

void ColorCube::Fields(engine::Visitor& visit) {
    Graphic::Fields(visit);
    VISIT(_lineSize, _pointSize, _turn, _shapes);
}

void ColorCube::Shape::Fields(engine::Visitor& visit) {
    VISIT(Points);
}

void ColorCube::OnCreate() {
    ui::Themes().OnColorsChanged.Add(*this, [this] { MarkDirty(); });
}

void ColorCube::OnPointerDown(engine::PointerEvent& event) {
    constexpr float reach = 22;  // units around a point in which a finger takes it
    const engine::Vec2 finger = engine::FromScreen(engine::RectOf(GetNode()), event.Position);
    float nearest = reach;
    _held = nullptr;
    for (Shape& shape : _shapes) {
        for (engine::Color& point : shape.Points) {
            const float distance = (PlaceOf(point).OnScreen() - finger).Length();
            if (distance >= nearest) continue;
            nearest = distance;
            _held = &point;
        }
    }
}

void ColorCube::OnDrag(engine::PointerEvent& event) {
    if (_held) {
        const engine::Vec2 finger = engine::FromScreen(engine::RectOf(GetNode()), event.Position);
        *_held = ColorAt({finger.X, finger.Y, PlaceOf(*_held).Z});
        ChangeEvent.Raise();
    } else {
        constexpr float degreesPerPixel = 0.15f;
        _turn = _turn + event.Movement * degreesPerPixel;
    }
    MarkDirty();
}

// The side of the cube. It is so small that no corner leaves the rectangle, however the cube is turned.
float ColorCube::Side() const {
    return std::min(Size().X, Size().Y) / std::sqrt(3.0f);
}

ColorCube::Place ColorCube::PlaceOf(const engine::Color& color) const {
    const float side = Side();
    const Place place{(color.R - 0.5f) * side, (color.G - 0.5f) * side, (color.B - 0.5f) * side};
    const float about = _turn.X * engine::Pi / 180, over = _turn.Y * engine::Pi / 180;
    const float x = place.X * std::cos(about) + place.Z * std::sin(about);
    const float depth = place.Z * std::cos(about) - place.X * std::sin(about);
    return {x,
        place.Y * std::cos(over) + depth * std::sin(over),
        depth * std::cos(over) - place.Y * std::sin(over)};
}

// The opposite of `PlaceOf`. Outside of the cube it is the color of the nearest side.
engine::Color ColorCube::ColorAt(const Place& place) const {
    const float about = _turn.X * engine::Pi / 180, over = _turn.Y * engine::Pi / 180;
    const float depth = place.Y * std::sin(over) + place.Z * std::cos(over);
    const auto part = [side = Side()](float distance) { return engine::Clamp01(distance / side + 0.5f); };
    return {part(place.X * std::cos(about) - depth * std::sin(about)),
        part(place.Y * std::cos(over) - place.Z * std::sin(over)),
        part(place.X * std::sin(about) + depth * std::cos(about))};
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

void ColorCube::AddDisc(
    engine::MeshBuilder& mesh, engine::Vec2 middle, float diameter, const engine::Color& color) const {
    constexpr std::uint32_t corners = 24;
    const std::uint32_t first = mesh.AddVertex(middle, color.WithAlpha(1), {});
    for (std::uint32_t i = 0; i < corners; ++i) {
        const float angle = 2 * engine::Pi * static_cast<float>(i) / corners;
        const engine::Vec2 edge = engine::Vec2{std::cos(angle), std::sin(angle)} * (diameter / 2);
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
    AddThemeColors(mesh);
    for (const Shape& shape : _shapes) {
        for (auto point = shape.Points.begin(); point != shape.Points.end(); ++point) {
            for (auto other = shape.Points.begin(); other != point; ++other) AddLine(mesh, *other, *point);
        }
        for (const engine::Color& point : shape.Points) {
            AddDisc(mesh, PlaceOf(point).OnScreen(), _pointSize * 1.8f, engine::Color::White());
            AddDisc(mesh, PlaceOf(point).OnScreen(), _pointSize * 1.5f, point);
        }
    }
}

void ColorCube::AddThemeColors(engine::MeshBuilder& mesh) const {
    const auto catalog = engine::Assets().Get<ui::ThemesCatalog>("themes/catalog");
    const ui::ThemeSettings* theme = catalog->Find(ui::Themes().Theme());
    if (!theme) return;
    std::vector<engine::Color> colors;
    for (const auto& [name, color] : theme->Colors) colors.push_back(color);
    std::ranges::sort(colors, std::greater(), [this](const engine::Color& color) {
        return PlaceOf(color).Z;  // the nearest point is drawn last
    });
    for (const engine::Color& color : colors) AddDisc(mesh, PlaceOf(color).OnScreen(), _pointSize, color);
}

void ColorCodes::Fields(engine::Visitor& visit) {
    VISIT(_cube);
}

void ColorCodes::OnCreate() {
    _cube->ChangeEvent.Add(*this, &ColorCodes::Write);
    Write();
}

void ColorCodes::Write() {
    std::string codes;
    for (const ColorCube::Shape& shape : _cube->Shapes()) {
        if (!codes.empty()) codes += '\n';
        for (const engine::Color& point : shape.Points) codes += point.ToHex() + "  ";
    }
    Get<engine::Label>()->Text = codes;
}

}  // namespace gallery
