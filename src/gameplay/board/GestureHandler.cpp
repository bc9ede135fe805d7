#include "gameplay/board/GestureHandler.h"

#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "engine/draw/Camera.h"
#include "engine/input/HitTest.h"
#include "engine/input/Input.h"
#include "engine/run/Frame.h"

#include <algorithm>

namespace gameplay {

using engine::Vec2;

void GestureHandler::Fields(engine::Visitor& visit) {
    VISIT(_holdTime, _minDragDistance, _calmHoldTime, _calmDragDistance);
}

Vec2 GestureHandler::ToLocal(Vec2 pixels) const {
    return engine::FromScreen(*Get<engine::Rect>(), pixels);
}

bool GestureHandler::IsPointerOver(Vec2 pixels) const {
    const auto hits = engine::HitTest(pixels);
    return !hits.empty() && hits.front().Node == &GetNode();
}

void GestureHandler::Track(const engine::PointerEvent& event) {
    _pointer = event.Id;
    _pressPosition = event.Position;
    _pressTime = engine::Clock().UnscaledTime;
}

bool GestureHandler::IsNear(const engine::PointerEvent& event) const {
    return (event.Position - _pressPosition).Length() / engine::Device().Scale() <
           (_isCalm ? _calmDragDistance : _minDragDistance);
}

bool GestureHandler::IsSoon() const {
    return engine::Clock().UnscaledTime - _pressTime <
           static_cast<double>(_isCalm ? _calmHoldTime : _holdTime);
}

void GestureHandler::OnPointerDown(engine::PointerEvent& event) {
    if (_phase == Phase::Dragging || engine::Input().Touches().size() > 1) return;
    _phase = Phase::Open;
    _isCalm = false;
    if (!_pointer) Track(event);
    OnPress.Raise();
}

void GestureHandler::OnPointerUp(engine::PointerEvent& event) {
    if (_pointer != event.Id) return;
    const bool isTap = _phase == Phase::Open && IsNear(event) && IsSoon();
    LetGo();
    if (isTap) OnClick.Raise(ToLocal(_isCalm ? _pressPosition : event.Position));
    OnInteractionEnd.Raise();
}

void GestureHandler::LetGo() {
    _pointer.reset();
    _phase = Phase::Open;
}

void GestureHandler::OnDrag(engine::PointerEvent& event) {
    const bool isDragging = _phase == Phase::Dragging;
    if (_phase == Phase::Scaling || (!isDragging && engine::Input().Touches().size() > 1)) return;
    if (!_pointer) Track(event);
    if (_pointer != event.Id || (_isCalm && !isDragging && IsNear(event))) return;
    _phase = Phase::Dragging;
    OnDragDelta.Raise(ToLocal(event.Position) - ToLocal(event.Position - event.Movement));
}

void GestureHandler::OnWheel(engine::PointerEvent& event) {
    OnZoom.Raise(std::clamp(1 + 0.1f * event.Wheel.Y, 0.5f, 2.0f), ToLocal(event.Position));
    _phase = Phase::Scaling;  // the next frame ends it: each step is a zoom of its own
}

void GestureHandler::Pinch() {
    const auto& touches = engine::Input().Touches();
    const Vec2 now[] = {touches[0].Position, touches[1].Position};
    // Once it has begun, the fingers may go anywhere.
    if (_phase != Phase::Scaling && !(IsPointerOver(now[0]) && IsPointerOver(now[1]))) return;
    _phase = Phase::Scaling;
    _pointer.reset();
    const Vec2 before[] = {now[0] - touches[0].Movement, now[1] - touches[1].Movement};
    const float distance = (before[0] - before[1]).Length();
    const Vec2 middle = ToLocal((before[0] + before[1]) / 2);
    if (distance > 0) OnZoom.Raise((now[0] - now[1]).Length() / distance, middle);
    const Vec2 moved = ToLocal((now[0] + now[1]) / 2) - middle;
    if (moved.Length() > 1e-5f) OnDragDelta.Raise(moved);
}

void GestureHandler::EndPinch() {
    _phase = Phase::Open;
    OnZoomFinished.Raise();
    const auto& touches = engine::Input().Touches();
    if (touches.empty()) return;
    // The finger that stays goes on as a drag.
    _pointer = touches[0].Id;
    _phase = Phase::Dragging;
}

void GestureHandler::OnFrame(float) {
    const std::size_t count = engine::Input().Touches().size();
    if (count == 2) {
        Pinch();
        return;
    }
    if (_phase == Phase::Scaling && count < 2) EndPinch();
    if (_pointer && count == 0) {  // taken away, as when something came between: nobody told of its end
        LetGo();
        OnInteractionEnd.Raise();
    }
    if (_pointer && _phase == Phase::Open && !IsSoon()) {
        _phase = Phase::Resting;
        OnHold.Raise(ToLocal(_pressPosition));
    }
}

double GestureHandler::RestsFor() const {
    return _phase == Phase::Scaling ? 0 : engine::Forever;  // a touch wants frames by itself
}

void GestureHandler::OnDisable() {
    LetGo();
}

}  // namespace gameplay
