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

    void OnCreate() override;
    void OnState(engine::ButtonState state, bool isInstant) override;
    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerClick(engine::PointerEvent&) override {}  // it has moved at the touch

private:
    void Paint();

    bool _selfSwitchOnClick = true;
    bool _value = false;
    float _reach = 11;  // the distance of the knob from the middle of the switch, in units
    SwitchColors _backColors, _knobColors;
    SwitchColors _disabledBackColors, _disabledKnobColors;
    engine::Ref<engine::Image> _back, _knob;

    float _share = 0;  // the place of the knob: 0 is off, 1 is on
    engine::Tween _move;
};

}  // namespace ui
