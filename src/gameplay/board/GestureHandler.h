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
/// Each finger has a press of its own, so that two thumbs can take turns. Once one finger moves, all fingers
/// move the board together, and none of them can tap any more. If two fingers come down at the same time,
/// they move the board from the start.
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
    /// Call this during a press while the board can't be dragged. The press may then move and last a little
    /// longer, and is still a tap at the place where it began.
    void ExpectTap() { _fingers.back().IsCalm = true; }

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
        bool IsCalm = false;
        bool HadCompany = false;  // another finger came soon before or after this one
    };
    using Fingers = std::vector<Finger>;
    Fingers::iterator Find(int id);
    engine::Vec2 ToLocal(engine::Vec2 pixels) const;
    double TimeToTap(const Finger& finger) const;
    void LookForPinch();
    void HoldTogether();
    void Follow(int id, engine::Vec2 position);
    void Lift(int id);

    float _holdTime = 1;                              // seconds; only a shorter press can be a tap
    float _minDragDistance = 10;                      // units; only a press that moves less can be a tap
    float _calmHoldTime = 2, _calmDragDistance = 24;  // the same two limits while the board can't be dragged

    Fingers _fingers;  // the fingers on the board, in the order in which they came
};

}  // namespace gameplay
