#pragma once

#include "engine/base/Event.h"
#include "engine/input/PointerEvents.h"
#include "engine/layout/Rect.h"
#include "engine/run/Frame.h"

#include <vector>

namespace gameplay {

/// Turns fingers and the mouse into the board's gestures: tap, hold, one-finger drag, pinch, wheel. Points
/// and distances are in units of this component's rectangle, from its pivot.
///
/// A single finger taps, holds or drags. As soon as there are two, they move the board together, and neither
/// of them can tap any more.
class GestureHandler final : public engine::Component,
                             public engine::PointerDown,
                             public engine::PointerUp,
                             public engine::Wheel {
public:
    using Needs = engine::With<engine::Rect>;
    void Fields(engine::Visitor& visit);

    engine::Event<> OnPress;  // raised for a press that may become a tap
    engine::Event<engine::Vec2> OnClick;
    engine::Event<engine::Vec2> OnHold;
    engine::Event<engine::Vec2> OnDragDelta;
    engine::Event<float, engine::Vec2>
        OnZoom;  // the factor (above 1 zooms in), and the point that stays in place
    engine::Event<> OnZoomFinished;
    engine::Event<> OnInteractionEnd;  // raised when the last finger has left

    bool IsHeld() const { return !_fingers.empty(); }
    /// Call this during a press that must not count as a tap, wherever it ends.
    void IgnoreTap() { _fingers.back().Does = Finger::Rest; }

    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;
    void OnWheel(engine::PointerEvent& event) override;
    void OnFrame(float) override;
    // Without a finger on the board, `OnFrame` has nothing to do. Each touch wakes the frame loop.
    double RestsFor() const override { return engine::Forever; }
    void OnDisable() override { _fingers.clear(); }

private:
    struct Finger {
        int Id = 0;
        engine::Vec2 PressedAt, At;  // where the finger came down, and where it is now, in pixels
        double PressTime = 0;
        enum { Tap, Rest, Move } Does = Tap;  // while a press can still become a tap, it does nothing else
    };
    using Fingers = std::vector<Finger>;
    Fingers::iterator Find(int id);
    engine::Vec2 ToLocal(engine::Vec2 pixels) const;
    void HoldTogether();
    void Follow(int id, engine::Vec2 position);
    void Lift(int id);

    float _holdTime = 1;          // seconds; only a shorter press can be a tap
    float _minDragDistance = 10;  // units; only a press that moves less can be a tap

    Fingers _fingers;  // the fingers on the board, in the order in which they came
};

}  // namespace gameplay
