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
        _knob);
}

void QuellSwitch::OnCreate() {
    _share = _value ? 1 : 0;
    Themes().OnColorsChanged.Add(*this, &QuellSwitch::Paint);
}

void QuellSwitch::SetValue(bool value, bool animate) {
    if (value == _value) return;
    _value = value;
    engine::Kill(_move);
    const float end = value ? 1 : 0;
    const auto move = [this](float share) {
        _share = share;
        Paint();
    };
    if (!animate) return move(end);
    _move = engine::Value(*this, _share, end, 0.3f, move).Ease(DefaultCurve).Unscaled();
}

void QuellSwitch::OnState(engine::ButtonState, bool) {
    Paint();
}

void QuellSwitch::OnPointerDown(engine::PointerEvent& event) {
    if (!Interactable() || _move.Active() || !event.MayClick) return;
    if (_selfSwitchOnClick) SetValue(!_value, true);
    OnClick.Raise();
}

void QuellSwitch::Paint() {
    const auto color = [this](const SwitchColors& keys) {
        return engine::Lerp(
            ThemeColor(keys.OffColorKey, GetNode()), ThemeColor(keys.OnColorKey, GetNode()), _share);
    };
    _back->SetColor(color(Interactable() ? _backColors : _disabledBackColors));
    _knob->SetColor(color(Interactable() ? _knobColors : _disabledKnobColors));
    _knob->RectNow().Pos.X = engine::Lerp(-_reach, _reach, _share);
}

}  // namespace ui
