#include "gameplay/board/GestureHandler.h"

#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "engine/draw/Camera.h"
#include "engine/input/HitTest.h"

#include <algorithm>
#include <utility>

namespace gameplay {

using engine::Vec2;

void GestureHandler::Fields(engine::Visitor& visit) {
    VISIT(_holdTime, _minDragDistance);
}

Vec2 GestureHandler::ToLocal(Vec2 pixels) const {
    return engine::FromScreen(*Get<engine::Rect>(), pixels);
}

void GestureHandler::OnPointerDown(engine::PointerEvent& event) {
    if (_finger != None) return;
    _finger = event.Id;
    _does = Taps;
    _pressedAt = event.Position;
    _pressTime = engine::Clock().UnscaledTime;
}

void GestureHandler::OnPointerUp(engine::PointerEvent& event) {
    if (event.Id != _finger) return;
    const bool isSoon = engine::Clock().UnscaledTime - _pressTime < _holdTime;
    const float way = (event.Position - _pressedAt).Length() / engine::Device().Scale();
    if (_does == Taps && event.MayClick && isSoon && way < _minDragDistance)
        OnClick.Raise(ToLocal(event.Position));
    EndInteraction();
}

void GestureHandler::EndInteraction() {
    _finger = None;
    OnInteractionEnd.Raise();
}

void GestureHandler::OnDrag(engine::PointerEvent& event) {
    if (_isScaling || engine::Input().Touches().size() > 1) return;
    if (_finger == None) _finger = event.Id;  // the finger that a pinch has left on the board
    if (event.Id != _finger) return;
    _does = Drags;
    OnDragDelta.Raise(ToLocal(event.Position) - ToLocal(event.Position - event.Movement));
}

void GestureHandler::OnWheel(engine::PointerEvent& event) {
    OnZoom.Raise(std::clamp(1 + 0.1f * event.Wheel.Y, 0.5f, 2.0f));
    _isScaling = true;
}

void GestureHandler::OnFrame(float) {
    const auto& touches = engine::Input().Touches();
    if (touches.size() > 1) {
        const bool isDrag = _finger != None && _does == Drags;
        _isScaling = _isScaling || isDrag;
        // A finger can only tap if it was alone when it came. The others may be beside the board.
        if (isDrag || _pressTime == engine::Clock().UnscaledTime) _finger = None;
        if (touches.size() == 2) Pinch(touches[0], touches[1]);
        return;
    }
    if (std::exchange(_isScaling, false)) OnZoomFinished.Raise();
    if (_finger == None) return;
    // A press can end without a notice, for example when a window opens over the board.
    if (touches.empty() || touches[0].Id != _finger) return EndInteraction();
    if (_does != Taps || engine::Clock().UnscaledTime - _pressTime < _holdTime) return;
    _does = Holds;
    OnHold.Raise(ToLocal(_pressedAt));
}

bool GestureHandler::IsOverBoard(const engine::Touch& touch) const {
    return engine::HitTest(touch.Position).Node == &GetNode();
}

void GestureHandler::Pinch(const engine::Touch& one, const engine::Touch& other) {
    if (!IsOverBoard(one) || !IsOverBoard(other)) return;
    _finger = None;
    _isScaling = true;
    const Vec2 oneBefore = one.Position - one.Movement, otherBefore = other.Position - other.Movement;
    const float before = (oneBefore - otherBefore).Length();
    if (before > 0) OnZoom.Raise((one.Position - other.Position).Length() / before);
    const Vec2 way = ToLocal((one.Position + other.Position) / 2) - ToLocal((oneBefore + otherBefore) / 2);
    if (way.Length() > 1e-5f) OnDragDelta.Raise(way);
}

}  // namespace gameplay
