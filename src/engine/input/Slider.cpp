#include "engine/input/Slider.h"

#include "engine/draw/Camera.h"

namespace engine {

void Slider::Fields(Visitor& visit) {
    VISIT(_value, Interactable, Fill, Knob);
}

void Slider::SetValue(float value) {
    const float clamped = Clamp01(value);
    if (clamped == _value) return;
    _value = clamped;
    Show();
    Changed.Raise(_value);
}

void Slider::Show() {
    if (Rect* fill = Fill.Get()) fill->Anchors.Max.X = _value;
    if (Rect* knob = Knob.Get()) knob->Anchors.Min.X = knob->Anchors.Max.X = _value;
}

void Slider::Follow(const PointerEvent& event) {
    const Rect& rect = *Get<Rect>();
    if (!Interactable || rect.Width() == 0) return;
    SetValue((FromScreen(rect, event.Position).X - rect.Box().X) / rect.Width());
}

}  // namespace engine
