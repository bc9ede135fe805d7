#include "ui/effects/UIGradientImageEffect.h"

#include "engine/draw/Material.h"

#include <utility>

namespace ui {

void UIGradientImageEffect::Fields(engine::Visitor& visit) {
    visit("imageColor1", _colors[0]);
    visit("imageColor2", _colors[1]);
    visit("imageColor3", _colors[2]);
    visit("imageColor4", _colors[3]);
}

void UIGradientImageEffect::SetImageColor(int number, const engine::Color& color) {
    engine::Color& own = _colors.at(static_cast<std::size_t>(number - 1));
    if (std::exchange(own, color) != color) MarkGraphic();
}

void UIGradientImageEffect::OnEnable() {
    if (auto* graphic = Get<engine::Graphic>()) {
        _usualMaterial =
            std::exchange(graphic->Material, engine::Assets().Get<engine::Material>("materials/corners"));
    }
    MeshEffect::OnEnable();
}

void UIGradientImageEffect::OnDisable() {
    if (auto* graphic = Get<engine::Graphic>()) graphic->Material = std::move(_usualMaterial);
    MeshEffect::OnDisable();
}

void UIGradientImageEffect::Modify(engine::MeshBuilder& mesh) {
    const auto& [first, second, third, fourth] = _colors;
    for (engine::Vertex& corner : mesh.Vertices) {
        corner.Uv1 = {first.R, first.G, first.B, fourth.R};
        corner.Uv2 = {second.R, second.G, second.B, fourth.G};
        corner.Uv3 = {third.R, third.G, third.B, fourth.B};
    }
}

}  // namespace ui
