#include "ui/themes/ThemedComponents.h"

#include "engine/data/Types.h"
#include "engine/input/Button.h"
#include "engine/scene/Clone.h"
#include "ui/themes/ThemeManager.h"

#include <typeinfo>
#include <utility>

namespace ui {

namespace {

template <class T>
T* Target(const engine::Ref<T>& given, const engine::Node& node) {
    if (T* target = given.Get()) return target;
    T* own = node.Get<T>();
    return own ? own : node.Below<T>();
}

bool Paint(engine::Graphic& graphic, const engine::ColorKey& key, bool useAlpha) {
    const auto color = Themes().GetColor(key, graphic.GetNode());
    if (color) graphic.SetColor(useAlpha ? *color : color->WithAlpha(graphic.Color.A));
    return color.has_value();
}

bool Dress(engine::Image& image, std::string_view key, bool usePPU) {
    const auto sprite = Themes().GetSprite(key);
    if (!sprite) return false;
    image.SetSprite(sprite->Value);
    if (usePPU) image.Multiplier = sprite->PPUMultiplier;
    image.MarkDirty();
    return true;
}

engine::Component* ComponentOf(const engine::Node& node, std::string_view className) {
    for (const auto& component : node.Components()) {
        if (engine::Types().NameOf(typeid(*component)) == className) return component.get();
    }
    return nullptr;
}

/// Finds a color by its name among the fields of an object and of its records.
class ColorFinder final : public engine::Visitor {
public:
    explicit ColorFinder(std::string_view name) : _name(name) {}
    void OnField(std::string_view name, const engine::ValueType& type, void* field) override {
        if (type.Kind == engine::ValueKind::Record) type.As<engine::RecordValue>().Visit(field, *this);
        if (name == _name && type.Kind == engine::ValueKind::Color)
            Found = static_cast<engine::Color*>(field);
    }
    engine::Color* Found = nullptr;

private:
    std::string_view _name;
};

}  // namespace

// ---- ThemedComponent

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

void ThemedColor::Fields(engine::Visitor& visit) {
    VISIT(_colorKey, _graphic, _useAlpha);
}

void ThemedColor::SetColorKey(engine::ColorKey key) {
    _colorKey = std::move(key);
    Renew();
}

bool ThemedColor::OnApply() {
    engine::Graphic* graphic = Target(_graphic, GetNode());
    return !graphic || Paint(*graphic, _colorKey, _useAlpha);
}

// ---- ThemedColorPropertyList

void ThemedColorPropertyList::ThemedColorProperty::Fields(engine::Visitor& visit) {
    VISIT(Name, ColorKey, UseAlpha);
}

void ThemedColorPropertyList::Fields(engine::Visitor& visit) {
    VISIT(_target, _properties);
}

bool ThemedColorPropertyList::OnApply() {
    engine::Component* target = ComponentOf(GetNode(), _target);
    if (!target) return true;
    bool hasAll = true;
    for (const ThemedColorProperty& property : _properties) {
        ColorFinder finder(property.Name);
        engine::VisitFields(*target, finder);
        const auto color = Themes().GetColor(property.ColorKey, GetNode());
        hasAll = hasAll && color;
        if (!finder.Found || !color) continue;
        *finder.Found = property.UseAlpha ? *color : color->WithAlpha(finder.Found->A);
    }
    target->OnFields();
    if (auto* button = dynamic_cast<engine::Button*>(target)) button->OnState(button->State(), true);
    return hasAll;
}

// ---- ThemedSprite

void ThemedSprite::Fields(engine::Visitor& visit) {
    VISIT(_spriteKey, _image, _usePPU, _isSetNativeSize);
}

bool ThemedSprite::OnApply() {
    engine::Image* image = Target(_image, GetNode());
    if (!image) return true;
    const bool isFound = Dress(*image, _spriteKey, _usePPU);
    if (isFound && _isSetNativeSize) image->SetNativeSize();
    return isFound;
}

// ---- ThemedParticles

void ThemedParticles::Fields(engine::Visitor& visit) {
    VISIT(_colorKeys);
}

bool ThemedParticles::OnApply() {
    auto* particles = GetNode().Get<engine::Particles>();
    if (!particles) return true;
    particles->Colors.clear();
    for (const engine::ColorKey& key : _colorKeys) {
        if (const auto color = Themes().GetColor(key, GetNode())) particles->Colors.push_back(*color);
    }
    return particles->Colors.size() == _colorKeys.size();
}

// ---- ThemedState

void ThemedState::Fields(engine::Visitor& visit) {
    VISIT(_stateKey, _object, _component);
}

bool ThemedState::OnApply() {
    engine::Node* object = _object.Get();
    const auto isOn = Themes().GetState(_stateKey);
    if (!object || !isOn) return isOn.has_value();
    if (_component.empty()) {
        object->SetActive(*isOn);
    } else if (engine::Component* component = ComponentOf(*object, _component)) {
        component->SetEnabled(*isOn);
    }
    return true;
}

// ---- ThemedVirtualComponent

ThemedVirtualComponent::ThemedVirtualComponent() {
    Themes().OnColorsChanged.Add(*this, &ThemedVirtualComponent::ApplyTheme);
}

void ThemedVirtualComponent::AddGraphic(engine::Graphic& graphic, engine::ColorKey colorKey, bool useAlpha) {
    Add(graphic, [&graphic, key = std::move(colorKey), useAlpha] { Paint(graphic, key, useAlpha); });
}

void ThemedVirtualComponent::AddImage(engine::Image& image, std::string spriteKey, bool usePPU) {
    Add(image, [&image, key = std::move(spriteKey), usePPU] { Dress(image, key, usePPU); });
}

void ThemedVirtualComponent::Add(engine::Graphic& graphic, std::function<void()> paint) {
    paint();
    _elements.push_back({graphic, std::move(paint)});
}

void ThemedVirtualComponent::Remove(const engine::Graphic& graphic) {
    std::erase_if(_elements, [&graphic](const Element& each) { return each.Graphic.Get() == &graphic; });
}

void ThemedVirtualComponent::ApplyTheme() {
    std::erase_if(_elements, [](const Element& each) { return !each.Graphic.Get(); });
    for (const Element& element : _elements) element.Paint();
}

}  // namespace ui
