#pragma once

#include "engine/base/Event.h"
#include "engine/input/PointerEvents.h"
#include "engine/layout/Rect.h"

#include <optional>

namespace gameplay {

/// Turns fingers and the mouse into the board's gestures: tap, hold, one-finger drag, pinch, wheel.
/// Points and ways are in units of its rectangle, from the pivot.
class GestureHandler final : public engine::Component,
                             public engine::PointerDown,
                             public engine::PointerUp,
                             public engine::Drag,
                             public engine::Wheel {
public:
    using Needs = engine::With<engine::Rect>;
    void Fields(engine::Visitor& visit);

    engine::Event<> OnPress;  // whatever will come of it
    engine::Event<engine::Vec2> OnClick;
    engine::Event<engine::Vec2> OnHold;
    engine::Event<engine::Vec2> OnDragDelta;
    engine::Event<float, engine::Vec2>
        OnZoom;  // a factor: above 1 zooms in; and the point that stays in place
    engine::Event<> OnZoomFinished;
    engine::Event<> OnInteractionEnd;

    /// Fingers lie on the board.
    bool IsHeld() const { return _pointer || _phase == Phase::Scaling; }
    /// The present press won't be a tap, wherever it ends.
    void IgnoreTap() { _phase = Phase::Resting; }
    /// There is nothing to drag: the present press may slide and rest a little longer, and is still a tap
    /// where it began.
    void ExpectTap() { _isCalm = true; }

    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnWheel(engine::PointerEvent& event) override;
    void OnFrame(float) override;
    double RestsFor() const override;
    void OnDisable() override;

private:
    enum class Phase {
        Open,     // may still become a tap
        Resting,  // won't
        Dragging,
        Scaling
    };
    bool IsPointerOver(engine::Vec2 pixels) const;  // and nothing of the interface lies between
    engine::Vec2 ToLocal(engine::Vec2 pixels) const;
    bool IsNear(const engine::PointerEvent& event) const;  // enough to the press for a tap
    bool IsSoon() const;                                   // enough after it
    void Track(const engine::PointerEvent& event);
    void Pinch();
    void EndPinch();
    void LetGo();

    float _holdTime = 1;                              // seconds; a shorter press can be a tap
    float _minDragDistance = 10;                      // units; a longer way is no tap
    float _calmHoldTime = 2, _calmDragDistance = 24;  // the same where there is nothing to drag

    std::optional<int> _pointer;  // the one that is followed
    double _pressTime = 0;
    engine::Vec2 _pressPosition;
    Phase _phase = Phase::Open;
    bool _isCalm = false;
};

}  // namespace gameplay
