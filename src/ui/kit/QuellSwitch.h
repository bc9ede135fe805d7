#pragma once

#include "engine/data/Keys.h"
#include "engine/draw/Image.h"
#include "engine/input/Button.h"
#include "engine/tween/Tween.h"

namespace ui {

/// The theme keys for one part of a switch.
struct SwitchColors {
    void Fields(engine::Visitor& visit);

    engine::ColorKey OnColorKey, OffColorKey;
};

/// A switch for settings. It moves as soon as a finger touches it, and raises OnClick then. To decide before
/// the switch moves, clear `selfSwitchOnClick` and call SetValue. Its template is kit/switch.
class QuellSwitch final : public engine::Button {
public:
    void Fields(engine::Visitor& visit);

    bool Value() const { return _value; }
    void SetValue(bool value, bool animate);
    using Button::SetInteractable;  // with animation
    void SetInteractable(bool isInteractable, bool animate);

    void OnCreate() override;
    void OnState(engine::ButtonState state, bool isInstant) override;
    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerClick(engine::PointerEvent&) override {}  // it has moved at the touch

private:
    void Show(bool animate);
    void Paint();

    bool _selfSwitchOnClick = true;
    bool _value = false;
    float _reach = 11;  // the distance of the knob from the middle of the switch, in units
    SwitchColors _backColors, _knobColors;
    SwitchColors _disabledBackColors, _disabledKnobColors;
    engine::Ref<engine::Image> _back, _knob;
    engine::Ref<engine::Image> _shadow;  // vanishes while the switch is off and disabled; null: no shadow

    // What the switch shows now: X is the place of the knob, from 0 for off to 1 for on; Y is 0 in the colors
    // of a disabled switch, 1 in those of an enabled one.
    engine::Vec2 _shown;
    engine::Tween _move;
};

}  // namespace ui
