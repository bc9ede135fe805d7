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
    Renew();
}

void ThemedComponent::OnFeatureScope() {
    Renew();
}

void ThemedComponent::Renew() {
    _theme = -1;
    if (Effective()) Apply();
}

void ThemedComponent::OnEnable() {
    Themes().OnColorsChanged.Add(*this, &ThemedComponent::Apply);
    Apply();
}

void ThemedComponent::OnDisable() {
    Themes().OnColorsChanged.Remove(*this, &ThemedComponent::Apply);
}

void ThemedComponent::Apply() {
    const int theme = Themes().Theme();
    if (_theme != theme) _theme = OnApply() ? theme : -1;
}

// ---- ThemedColor

void ThemedColor::Fields(ThemedColor& self, engine::Visitor& visit) {
    visit("colorKey", self._key);
    visit("graphic", self._graphic);
    visit("useAlpha", self._useAlpha);
}

bool ThemedColor::OnApply() {
    engine::Graphic* graphic = Target(_graphic, GetNode());
    const auto color = Themes().GetColor(_key, GetNode());
    if (graphic && color) graphic->SetColor(_useAlpha ? *color : color->WithAlpha(graphic->Color.A));
    return color.has_value();
}

// ---- ThemedSprite

void ThemedSprite::Fields(ThemedSprite& self, engine::Visitor& visit) {
    visit("spriteKey", self._key);
    visit("image", self._image);
    visit("usePPU", self._usePPU);
}

bool ThemedSprite::OnApply() {
    engine::Image* image = Target(_image, GetNode());
    const auto sprite = Themes().GetSprite(_key);
    if (image && sprite) {
        image->SetSprite(sprite->Value);
        if (_usePPU) image->Multiplier = sprite->PPUMultiplier;
        image->MarkDirty();
    }
    return sprite.has_value();
}

// ---- ThemedParticles

void ThemedParticles::Fields(ThemedParticles& self, engine::Visitor& visit) {
    visit("colorKeys", self._colorKeys);
}

bool ThemedParticles::OnApply() {
    auto* particles = GetNode().Get<engine::Particles>();
    if (!particles) return true;
    particles->Colors.clear();
    for (const std::string& key : _colorKeys) {
        if (const auto color = Themes().GetColor(key, GetNode())) particles->Colors.push_back(*color);
    }
    return particles->Colors.size() == _colorKeys.size();
}

// ---- ThemedState

void ThemedState::Fields(ThemedState& self, engine::Visitor& visit) {
    visit("stateKey", self._key);
    visit("object", self._object);
}

bool ThemedState::OnApply() {
    engine::Node* object = _object.Get();
    const auto isOn = Themes().GetState(_key);
    if (object && isOn) object->SetActive(*isOn);
    return isOn.has_value();
}

}  // namespace ui
