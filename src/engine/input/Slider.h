#pragma once

#include "engine/base/Event.h"
#include "engine/input/PointerEvents.h"
#include "engine/layout/Rect.h"

namespace engine {

/// A value from 0 to 1 that the player sets by a tap or a pull. With `Interactable` off, it is a progress
/// bar.
class Slider final : public Component, public PointerDown, public Drag {
public:
    using Needs = With<Rect>;
    void Fields(Visitor& visit);

    float Value() const { return _value; }
    void SetValue(float value);  // clamped to 0..1
    Event<float> Changed;
    bool Interactable = true;

    Ref<Rect> Fill;  // its right edge moves along the parent to show the value
    Ref<Rect> Knob;  // its middle moves along the parent to show the value

    void OnCreate() override { Show(); }
    void OnPointerDown(PointerEvent& event) override { Follow(event); }
    void OnDrag(PointerEvent& event) override { Follow(event); }

private:
    void Follow(const PointerEvent& event);
    void Show();

    float _value = 0;
};

}  // namespace engine
