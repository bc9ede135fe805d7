#pragma once

#include "engine/data/Keys.h"
#include "engine/draw/Image.h"
#include "engine/input/Button.h"
#include "engine/tween/Tween.h"

#include <string>

namespace ui {

/// Theme keys of one part of a switch.
struct SwitchColors {
    void Fields(engine::Visitor& visit);

    engine::ColorKey OnColorKey, OffColorKey;
};

/// A switch as in settings. OnClick tells of every tap; whoever wants to decide first clears
/// selfSwitchOnClick and calls SetValue. From kit/switch.
class QuellSwitch final : public engine::Button {
public:
    void Fields(engine::Visitor& visit);

    bool Value() const { return _value; }
    void SetValue(bool value, bool animate);

    void OnCreate() override;
    void OnState(engine::ButtonState state, bool isInstant) override;
    void OnPointerClick(engine::PointerEvent& event) override;

private:
    void Paint();

    bool _selfSwitchOnClick = true;
    bool _value = false;
    float _reach = 11;  // of the knob from the middle
    SwitchColors _backColors, _knobColors;
    SwitchColors _disabledBackColors, _disabledKnobColors;
    engine::Ref<engine::Image> _back, _knob;

    float _share = 0;  // 1 where the knob is on
    engine::Tween _move;
};

}  // namespace ui
