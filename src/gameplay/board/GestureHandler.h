#pragma once

#include "engine/base/Event.h"
#include "engine/input/Input.h"
#include "engine/input/PointerEvents.h"
#include "engine/layout/Rect.h"
#include "engine/run/Frame.h"

namespace gameplay {

/// Turns fingers and the mouse into the board's gestures: tap, hold, one-finger drag, pinch, wheel. Points
/// and distances are in units of this component's rectangle, from its pivot.
///
/// A single finger taps, holds or drags. As soon as there are two on the board, they zoom and move it
/// together, and neither of them can tap any more.
class GestureHandler final : public engine::Component,
                             public engine::PointerDown,
                             public engine::PointerUp,
                             public engine::Drag,
                             public engine::Wheel {
public:
    using Needs = engine::With<engine::Rect>;
    void Fields(engine::Visitor& visit);

    engine::Event<engine::Vec2> OnClick;
    engine::Event<engine::Vec2> OnHold;
    engine::Event<engine::Vec2> OnDragDelta;
    engine::Event<float> OnZoom;  // the factor; above 1 zooms in
    engine::Event<> OnZoomFinished;
    engine::Event<> OnInteractionEnd;  // raised when a finger that tapped, held or dragged has left

    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnWheel(engine::PointerEvent& event) override;
    void OnFrame(float) override;
    // Without a finger on the board, `OnFrame` has nothing to do. Each touch wakes the frame loop.
    double RestsFor() const override { return engine::Forever; }
    void OnDisable() override { _finger = None; }

private:
    static constexpr int None = -1;
    engine::Vec2 ToLocal(engine::Vec2 pixels) const;
    bool IsOverBoard(const engine::Touch& touch) const;
    void Pinch(const engine::Touch& one, const engine::Touch& other);
    void EndInteraction();

    float _holdTime = 1;          // seconds; only a shorter press can be a tap
    float _minDragDistance = 10;  // units; only a press that moves less can be a tap

    int _finger = None;  // the finger that taps, holds or drags
    enum { Taps, Holds, Drags } _does = Taps;
    engine::Vec2 _pressedAt;  // pixels
    double _pressTime = 0;
    bool _isScaling = false;
};

}  // namespace gameplay
