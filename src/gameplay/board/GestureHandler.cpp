#include "gameplay/board/GestureHandler.h"

#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/run/Frame.h"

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

GestureHandler::Fingers::iterator GestureHandler::Find(int id) {
    return std::ranges::find(_fingers, id, &Finger::Id);
}

void GestureHandler::OnPointerDown(engine::PointerEvent& event) {
    _fingers.push_back({event.Id, event.Position, event.Position, engine::Clock().UnscaledTime});
    if (_fingers.size() > 1) {
        HoldTogether();
    } else {
        OnPress.Raise();
    }
}

void GestureHandler::OnPointerUp(engine::PointerEvent& event) {
    Follow(event.Id, event.Position);
    const auto finger = Find(event.Id);
    if (finger == _fingers.end()) return;
    const bool isSoon = engine::Clock().UnscaledTime - finger->PressTime < _holdTime;
    if (finger->Does == Finger::Tap && isSoon) OnClick.Raise(ToLocal(finger->At));
    Lift(event.Id);
}

void GestureHandler::Lift(int id) {
    const auto finger = Find(id);
    if (finger == _fingers.end()) return;
    const bool wasPinch = finger->Does == Finger::Move && _fingers.size() == 2;
    _fingers.erase(finger);
    if (wasPinch) OnZoomFinished.Raise();  // the finger that stays goes on as a drag
    if (_fingers.empty()) OnInteractionEnd.Raise();
}

void GestureHandler::HoldTogether() {
    for (Finger& finger : _fingers) finger.Does = Finger::Move;
}

void GestureHandler::Follow(int id, Vec2 position) {
    const auto finger = Find(id);
    if (finger == _fingers.end() || finger->At == position) return;
    const Vec2 before = std::exchange(finger->At, position);
    const float way = (position - finger->PressedAt).Length() / engine::Device().Scale();
    if (way >= _minDragDistance) HoldTogether();
    if (finger->Does != Finger::Move) return;
    if (_fingers.size() == 1) {
        OnDragDelta.Raise(ToLocal(position) - ToLocal(before));
        return;
    }
    // The last two fingers pinch. An earlier one belongs to the hand that holds the device.
    const auto last = _fingers.end() - 1, other = finger == last ? last - 1 : last;
    if (finger < last - 1) return;
    const Vec2 resting = other->At, middle = ToLocal((before + resting) / 2);
    const float distance = (before - resting).Length();
    if (distance > 0) OnZoom.Raise((position - resting).Length() / distance, middle);
    OnDragDelta.Raise(ToLocal((position + resting) / 2) - middle);
}

void GestureHandler::OnWheel(engine::PointerEvent& event) {
    OnZoom.Raise(std::clamp(1 + 0.1f * event.Wheel.Y, 0.5f, 2.0f), ToLocal(event.Position));
    OnZoomFinished.Raise();
}

void GestureHandler::OnFrame(float) {
    const auto& touches = engine::Input().Touches();
    if (touches.size() > 1) HoldTogether();  // one of them may be beside the board
    for (const engine::Touch& touch : touches) Follow(touch.Id, touch.Position);
    // A press can end without a notice, for example when a window opens over the board.
    const auto taken = std::ranges::find_if(_fingers, [&](const Finger& finger) {
        return std::ranges::find(touches, finger.Id, &engine::Touch::Id) == touches.end();
    });
    if (taken != _fingers.end()) Lift(taken->Id);

    const auto held = std::ranges::find_if(_fingers, [&](const Finger& finger) {
        return finger.Does == Finger::Tap && engine::Clock().UnscaledTime - finger.PressTime >= _holdTime;
    });
    if (held == _fingers.end()) return;
    held->Does = Finger::Rest;
    OnHold.Raise(ToLocal(held->PressedAt));
}

}  // namespace gameplay
