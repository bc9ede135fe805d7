#include "ui/effects/Lip.h"

#include "ui/themes/ThemeManager.h"

#include <algorithm>
#include <span>
#include <utility>

namespace ui {

void Lip::Fields(engine::Visitor& visit) {
    VISIT(_colorKey, _color, _drop, _edge, _isHollow);
}

void Lip::SetColor(const engine::Color& color) {
    if (std::exchange(_color, color) != color) MarkGraphic();
}

void Lip::SetColorKey(engine::ColorKey colorKey) {
    _colorKey = std::move(colorKey);
    ApplyTheme();
}

void Lip::SetDrop(float drop) {
    if (drop == _drop) return;
    engine::RectOf(GetNode()).Pos.Y += (_drop - drop) * _sunk;  // so that `Sink` leads back to its place
    _drop = drop;
    MarkGraphic();
}

void Lip::Sink(float share) {
    if (share == _sunk) return;
    engine::RectOf(GetNode()).Pos.Y += _drop * (_sunk - share);
    _sunk = share;
    MarkGraphic();
}

void Lip::OnCreate() {
    Themes().OnColorsChanged.Add(*this, &Lip::ApplyTheme);
    ApplyTheme();
}

void Lip::ApplyTheme() {
    if (_colorKey.empty()) return;
    if (const auto color = Themes().GetColor(_colorKey, GetNode())) SetColor(*color);
}

void Lip::Modify(engine::MeshBuilder& mesh) {
    if (_color.A <= 0 || _sunk >= 1) return;
    engine::MeshBuilder both = mesh;
    const engine::Box box = engine::RectOf(GetNode()).Box();
    const float drop = _drop * (1 - _sunk);
    for (engine::Vertex& corner : both.Vertices) {
        if (_edge > 0 && box.Width > 0 && box.Height > 0) {
            const engine::Vec2 from = corner.Position - box.Center();
            corner.Position.X += from.X * 2 * _edge / box.Width;
            corner.Position.Y += from.Y * (2 * _edge + drop) / box.Height - drop / 2;
        } else {
            corner.Position.Y -= drop;
        }
        corner.Color = _color;
    }
    if (_isHollow) {
        const auto isInside = [&](std::uint32_t index) {
            const engine::Vec2 at = mesh.Vertices[index].Position, min = box.Min(), max = box.Max();
            return at.X > min.X && at.X < max.X && at.Y > min.Y + drop && at.Y < max.Y;
        };
        both.Indices.clear();
        for (std::size_t i = 0; i < mesh.Indices.size(); i += 3) {
            const auto triangle = std::span(mesh.Indices).subspan(i, 3);
            if (std::ranges::all_of(triangle, isInside)) continue;
            both.Indices.insert(both.Indices.end(), triangle.begin(), triangle.end());
        }
    }
    const auto first = static_cast<std::uint32_t>(both.Vertices.size());
    both.Vertices.insert(both.Vertices.end(), mesh.Vertices.begin(), mesh.Vertices.end());
    for (const std::uint32_t index : mesh.Indices) both.Indices.push_back(first + index);
    mesh = std::move(both);
}

}  // namespace ui
