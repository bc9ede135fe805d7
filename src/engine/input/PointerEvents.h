#pragma once

#include "engine/base/Math.h"
#include "engine/base/Ref.h"

namespace engine {

class Camera;
class Node;

/// Units from the press at which a tap becomes a drag.
inline constexpr float DragDistance = 10;

/// What a finger or the mouse did. Positions are screen pixels from the bottom left.
struct PointerEvent {
    int Id = 0;  // the mouse is 0
    Vec2 Position;
    Vec2 PressPosition;
    Vec2 Movement;  // since the last event of this pointer
    Vec2 Wheel;     // steps; y up
    Ref<Node> Pressed;
    const Camera* PressCamera = nullptr;
    bool IsDragging = false;
    bool MayClick = true;  // who hears of the press can rule its click out
};

// An event goes to the nearest node above the hit that has such a component, and there to all of them.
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
/// Begin and end reach only components that take Drag as well.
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
