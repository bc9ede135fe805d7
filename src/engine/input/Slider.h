#pragma once

#include "engine/base/Event.h"
#include "engine/input/PointerEvents.h"
#include "engine/layout/Rect.h"

namespace engine {

/// A value 0..1 that the player sets by tapping or pulling along its width. Without touches it is a
/// progress bar: `Interactable` off.
class Slider final : public Component, public PointerDown, public Drag {
public:
    using Needs = With<Rect>;
    void Fields(Visitor& visit);

    float Value() const { return _value; }
    void SetValue(float value);  // clamped
    Event<float> Changed;
    bool Interactable = true;

    Ref<Rect> Fill;  // its right edge follows the value, as a share of its parent
    Ref<Rect> Knob;  // it stands there

    void OnCreate() override { Show(); }
    void OnPointerDown(PointerEvent& event) override { Follow(event); }
    void OnDrag(PointerEvent& event) override { Follow(event); }

private:
    void Follow(const PointerEvent& event);
    void Show();

    float _value = 0;
};

}  // namespace engine
