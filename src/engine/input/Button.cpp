#include "engine/input/Button.h"

#include "engine/input/Input.h"

namespace engine {

void ButtonColors::Fields(Visitor& visit) {
    VISIT(Normal, Highlighted, Pressed, Selected, Disabled, FadeTime);
}

const Color& ButtonColors::Of(ButtonState state) const {
    switch (state) {
    case ButtonState::Highlighted:
        return Highlighted;
    case ButtonState::Pressed:
        return Pressed;
    case ButtonState::Selected:
        return Selected;
    case ButtonState::Disabled:
        return Disabled;
    case ButtonState::Normal:
        break;
    }
    return Normal;
}

void Button::Fields(Visitor& visit) {
    visit("interactable", _isInteractable);
    VISIT(Target, Colors);
}

ButtonState Button::State() const {
    if (!_isInteractable) return ButtonState::Disabled;
    return _isPressed ? ButtonState::Pressed : ButtonState::Normal;
}

void Button::SetInteractable(bool isInteractable) {
    if (_isInteractable == isInteractable) return;
    _isInteractable = isInteractable;
    if (!isInteractable) _isPressed = false;
    if (Effective()) OnState(State(), false);
}

void Button::SetPressed(bool isPressed) {
    if (_isPressed == isPressed || !_isInteractable) return;
    _isPressed = isPressed;
    OnState(State(), false);
}

void Button::OnState(ButtonState state, bool isInstant) {
    Graphic* target = Target ? Target.Get() : Get<Graphic>();
    if (target) target->CrossFade(Colors.Of(state), isInstant ? 0 : Colors.FadeTime, true, true);
}

void Button::OnEnable() {
    OnState(State(), true);
}

void Button::OnDisable() {
    _isPressed = false;
}

void Button::OnPointerDown(PointerEvent&) {
    SetPressed(true);
}
void Button::OnPointerUp(PointerEvent&) {
    SetPressed(false);
}
void Button::OnPointerExit(PointerEvent&) {
    SetPressed(false);
}
void Button::OnPointerClick(PointerEvent& event) {
    if (!_isInteractable || OnClick.Empty()) return;
    Input().SetClicked(GetNode(), event.Position);
    OnClick.Raise();
}

}  // namespace engine
