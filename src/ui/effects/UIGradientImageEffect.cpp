#include "ui/effects/UIGradientImageEffect.h"

#include "engine/base/Format.h"

namespace ui {

void UIGradientImageEffect::Fields(engine::Visitor& visit) {
    visit("imageColor1", _colors[0]);
    visit("imageColor2", _colors[1]);
    visit("imageColor3", _colors[2]);
    visit("imageColor4", _colors[3]);
}

void UIGradientImageEffect::SetImageColor(int number, const engine::Color& color) {
    _colors.at(number - 1) = color;
    OnFields();
}

void UIGradientImageEffect::OnFields() {
    for (std::size_t i = 0; i < _colors.size(); ++i) {
        _blend->Set(engine::Format("color{0}", i + 1), _colors[i]);
    }
}

void UIGradientImageEffect::OnEnable() {
    OnFields();
    SwapMaterials();
}

void UIGradientImageEffect::SwapMaterials() {
    if (auto* graphic = Get<engine::Graphic>()) std::swap(graphic->Material, _other);
}

}  // namespace ui
