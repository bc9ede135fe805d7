#include "ui/kit/QuellSwitch.h"

#include "ui/kit/PressableButton.h"
#include "ui/themes/ThemeManager.h"

namespace ui {

void SwitchColors::Fields(engine::Visitor& visit) {
    VISIT(OnColorKey, OffColorKey);
}

void QuellSwitch::Fields(engine::Visitor& visit) {
    Button::Fields(visit);
    VISIT(_selfSwitchOnClick,
        _value,
        _reach,
        _backColors,
        _knobColors,
        _disabledBackColors,
        _disabledKnobColors,
        _back,
        _knob,
        _shadow);
}

void QuellSwitch::OnCreate() {
    Themes().OnColorsChanged.Add(*this, &QuellSwitch::Paint);
}

void QuellSwitch::SetValue(bool value, bool animate) {
    if (value == _value) return;
    _value = value;
    Show(animate);
}

void QuellSwitch::SetInteractable(bool isInteractable, bool animate) {
    SetInteractable(isInteractable);
    if (!animate) Show(false);
}

void QuellSwitch::OnState(engine::ButtonState, bool isInstant) {
    Show(!isInstant);
}

void QuellSwitch::Show(bool animate) {
    engine::Kill(_move);
    const engine::Vec2 end{_value ? 1.0f : 0.0f, Interactable() ? 1.0f : 0.0f};
    const auto show = [this](const engine::Vec2& shown) {
        _shown = shown;
        Paint();
    };
    if (!animate) return show(end);
    _move = engine::Value(*this, _shown, end, 0.3f, show).Ease(DefaultCurve).Unscaled();
}

void QuellSwitch::OnPointerDown(engine::PointerEvent& event) {
    if (!Interactable() || _move.Active() || !event.MayClick) return;
    if (_selfSwitchOnClick) SetValue(!_value, true);
    OnClick.Raise();
}

void QuellSwitch::Paint() {
    const auto color = [this](const SwitchColors& keys) {
        return engine::Lerp(
            ThemeColor(keys.OffColorKey, GetNode()), ThemeColor(keys.OnColorKey, GetNode()), _shown.X);
    };
    _back->SetColor(engine::Lerp(color(_disabledBackColors), color(_backColors), _shown.Y));
    _knob->SetColor(engine::Lerp(color(_disabledKnobColors), color(_knobColors), _shown.Y));
    _knob->RectNow().Pos.X = engine::Lerp(-_reach, _reach, _shown.X);
    if (_shadow) _shadow->SetColor(_shadow->Color.WithAlpha(1 - (1 - _shown.X) * (1 - _shown.Y)));
}

}  // namespace ui
