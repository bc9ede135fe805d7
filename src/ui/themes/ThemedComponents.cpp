#include "ui/themes/ThemedComponents.h"

#include "ui/themes/ThemeManager.h"

#include <utility>

namespace ui {

namespace {

template <class T>
T* Target(const engine::Ref<T>& given, const engine::Node& node) {
    if (T* target = given.Get()) return target;
    T* own = node.Get<T>();
    return own ? own : node.Below<T>();
}

}  // namespace

// ---- ThemedComponent

void ThemedComponent::SetKey(std::string key) {
    _key = std::move(key);
    _theme = -1;
    if (Effective()) Apply();
}

void ThemedComponent::OnEnable() {
    Themes().OnThemeChanged.Add(*this, &ThemedComponent::Apply);
    Apply();
}

void ThemedComponent::OnDisable() {
    Themes().OnThemeChanged.Remove(*this, &ThemedComponent::Apply);
}

void ThemedComponent::Apply() {
    if (std::exchange(_theme, Themes().Theme()) != Themes().Theme()) OnApply();
}

// ---- ThemedColor

void ThemedColor::Fields(ThemedColor& self, engine::Visitor& visit) {
    visit("colorKey", self._key);
    visit("graphic", self._graphic);
    visit("useAlpha", self._useAlpha);
}

void ThemedColor::OnApply() {
    engine::Graphic* graphic = Target(_graphic, GetNode());
    const auto color = Themes().GetColor(_key);
    if (graphic && color) graphic->SetColor(_useAlpha ? *color : color->WithAlpha(graphic->Color.A));
}

// ---- ThemedSprite

void ThemedSprite::Fields(ThemedSprite& self, engine::Visitor& visit) {
    visit("spriteKey", self._key);
    visit("image", self._image);
    visit("usePPU", self._usePPU);
}

void ThemedSprite::OnApply() {
    engine::Image* image = Target(_image, GetNode());
    const auto sprite = Themes().GetSprite(_key);
    if (!image || !sprite) return;
    image->SetSprite(sprite->Value);
    if (!_usePPU) return;
    image->Multiplier = sprite->PPUMultiplier;
    image->MarkDirty();
}

// ---- ThemedParticles

void ThemedParticles::Fields(ThemedParticles& self, engine::Visitor& visit) {
    visit("colorKeys", self._colorKeys);
}

void ThemedParticles::OnApply() {
    auto* particles = GetNode().Get<engine::Particles>();
    if (!particles) return;
    particles->Colors.clear();
    for (const std::string& key : _colorKeys) {
        if (const auto color = Themes().GetColor(key)) particles->Colors.push_back(*color);
    }
}

// ---- ThemedState

void ThemedState::Fields(ThemedState& self, engine::Visitor& visit) {
    visit("stateKey", self._key);
    visit("object", self._object);
}

void ThemedState::OnApply() {
    engine::Node* object = _object.Get();
    const auto isOn = Themes().GetState(_key);
    if (object && isOn) object->SetActive(*isOn);
}

}  // namespace ui
