#pragma once

#include "engine/base/Math.h"
#include "engine/base/Ref.h"

namespace engine {

class Node;

/// A press becomes a drag when the finger has moved this many units.
inline constexpr float DragDistance = 10;

/// An event of a finger or the mouse. Positions are screen pixels from the bottom left.
struct PointerEvent {
    int Id = 0;  // 0 for the mouse
    Vec2 Position;
    Vec2 PressPosition;
    Vec2 Movement;  // since the last event of this pointer
    Vec2 Wheel;     // steps of the mouse wheel; y is positive for up
    Ref<Node> Pressed;
    bool IsDragging = false;
    bool MayClick = true;  // a component can set this to false during a press, to prevent the click
};

// A component takes an event by deriving from one of the types below. The event goes to the nearest node with
// such a component, from the touched node upwards, and there to all such components.
struct PointerDown {
    virtual ~PointerDown() = default;
    virtual void OnPointerDown(PointerEvent& event) = 0;
};
struct PointerUp {
    virtual ~PointerUp() = default;
    virtual void OnPointerUp(PointerEvent& event) = 0;
};
struct PointerClick {
    virtual ~PointerClick() = default;
    virtual void OnPointerClick(PointerEvent& event) = 0;
};
struct PointerExit {
    virtual ~PointerExit() = default;
    virtual void OnPointerExit(PointerEvent& event) = 0;
};
struct PotentialDrag {
    virtual ~PotentialDrag() = default;
    virtual void OnPotentialDrag(PointerEvent& event) = 0;
};
/// Only components that also take `Drag` get `OnBeginDrag` and `OnEndDrag`.
struct BeginDrag {
    virtual ~BeginDrag() = default;
    virtual void OnBeginDrag(PointerEvent& event) = 0;
};
struct Drag {
    virtual ~Drag() = default;
    virtual void OnDrag(PointerEvent& event) = 0;
};
struct EndDrag {
    virtual ~EndDrag() = default;
    virtual void OnEndDrag(PointerEvent& event) = 0;
};
struct Wheel {
    virtual ~Wheel() = default;
    virtual void OnWheel(PointerEvent& event) = 0;
};

}  // namespace engine
