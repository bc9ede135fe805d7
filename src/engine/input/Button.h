#pragma once

#include "engine/base/Event.h"
#include "engine/draw/Graphic.h"
#include "engine/input/PointerEvents.h"

namespace engine {

/// The states of a button. Code that changes the look of buttons uses these numbers. Fingers never cause
/// `Highlighted` and `Selected`.
enum class ButtonState { Normal = 0, Highlighted = 1, Pressed = 2, Selected = 3, Disabled = 4 };

/// The colors by which a button's graphic is multiplied in each state.
struct ButtonColors {
    void Fields(Visitor& visit);
    const Color& Of(ButtonState state) const;

    Color Normal;
    Color Highlighted{0.96f, 0.96f, 0.96f, 1};
    Color Pressed{0.78f, 0.78f, 0.78f, 1};
    Color Selected{0.96f, 0.96f, 0.96f, 1};
    Color Disabled{0.78f, 0.78f, 0.78f, 0.5f};
    float FadeTime = 0.1f;  // seconds to change from one state's color to the next
};

/// A button. It shows its state by color. Derived classes override `OnState` to move, shrink or glow.
class Button : public Component,
               public PointerDown,
               public PointerUp,
               public PointerClick,
               public PointerExit {
public:
    void Fields(Visitor& visit);

    Event<> OnClick;
    bool Interactable() const { return _isInteractable; }
    void SetInteractable(bool isInteractable);

    Ref<Graphic> Target;  // the graphic that shows the state; none for the one on this node
    ButtonColors Colors;

    ButtonState State() const;
    /// Shows a state. The change is animated, unless the button has just been enabled.
    virtual void OnState(ButtonState state, bool isInstant);

    void OnEnable() override;
    void OnDisable() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;
    void OnPointerExit(PointerEvent& event) override;

private:
    void SetPressed(bool isPressed);

    bool _isInteractable = true;
    bool _isPressed = false;
};

}  // namespace engine
