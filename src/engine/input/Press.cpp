#include "engine/input/Press.h"

#include "engine/device/Device.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/input/HitTest.h"
#include "engine/input/Input.h"
#include "engine/input/Notify.h"

#include <algorithm>

namespace engine {

namespace {

bool IsWithinReach(const Ref<Node>& node) {
    if (!node || !node->ActiveInTree()) return false;
    for (const Node* above = node.Get(); above; above = above->Parent()) {
        const auto gates = above->All<TouchGate>();
        if (std::ranges::any_of(gates, [](auto* gate) { return !gate->LetsTouchesIn(); })) {
            return false;
        }
    }
    return true;
}

}  // namespace

Press::Press(int id, Vec2 position) {
    _event.Id = id;
    _event.Position = _event.PressPosition = position;
}

void Press::Begin() {
    const auto [hit, isInteractable] = HitTest(_event.Position);
    if (!hit) return;
    _drag = Nearest<Drag>(hit);
    Node* down = nullptr;
    if (isInteractable) {
        down = Nearest<PointerDown>(hit);
        _up = Nearest<PointerUp>(hit);
        _click = Nearest<PointerClick>(hit);
        _exit = Nearest<PointerExit>(hit);
    }
    _event.Pressed = down ? Ref<Node>(down) : _click;
    _event.MayClick = !Input().IsStray(_click.Get(), _event.Position);
    const Ref<Node> potential = Nearest<PotentialDrag>(hit);
    Notify(down, &PointerDown::OnPointerDown, _event);
    Notify(potential.Get(), &PotentialDrag::OnPotentialDrag, _event);
}

void Press::Follow(Vec2 position) {
    _event.Movement = position - _event.Position;
    _event.Position = position;
}

void Press::Move(Vec2 position) {
    Check();
    Follow(position);
    if (_event.Movement == Vec2{}) return;
    const float distance = (position - _event.PressPosition).Length() / Device().Scale();
    if (!_event.IsDragging && _drag && distance >= DragDistance) BeginDrag();
    if (_event.IsDragging) Notify(_drag.Get(), &Drag::OnDrag, _event);

    if (!_isOver || !_event.Pressed) return;
    for (const Node* node = HitTest(position).Node; node; node = node->Parent()) {
        if (_event.Pressed == node) return;
    }
    Leave();
}

void Press::BeginDrag() {
    _event.IsDragging = true;
    if (!(_drag == _event.Pressed)) {  // another node is dragged, such as the list around a pressed button
        Notify(_up.Get(), &PointerUp::OnPointerUp, _event);
        LetGo();
    }
    _click = {};
    Notify<Drag>(_drag.Get(), &BeginDrag::OnBeginDrag, _event);
}

void Press::EndDrag() {
    if (!_event.IsDragging) return;
    Notify<Drag>(_drag.Get(), &EndDrag::OnEndDrag, _event);
    _event.IsDragging = false;
    _drag = {};
}

void Press::Leave() {
    if (!_isOver) return;
    _isOver = false;
    Notify(_exit.Get(), &PointerExit::OnPointerExit, _event);
}

void Press::LetGo() {
    Leave();
    _up = _click = _exit = _event.Pressed = {};
}

void Press::Check() {
    const bool hasPressed = _up || _click || _exit;
    const Ref<Node>& pressed = _event.Pressed ? _event.Pressed : _exit;
    if (hasPressed && !IsWithinReach(pressed)) LetGo();
    if (_event.IsDragging && !IsWithinReach(_drag)) EndDrag();
}

void Press::Release(Vec2 position) {
    Move(position);
    Notify(_up.Get(), &PointerUp::OnPointerUp, _event);
    if (_click && _event.MayClick) {
        const auto [hit, isInteractable] = HitTest(position);
        Node* below = isInteractable ? Nearest<PointerClick>(hit) : nullptr;
        if (_click == below) Notify(below, &PointerClick::OnPointerClick, _event);
    }
    EndDrag();
    Leave();
}

void Press::Cancel() {
    LetGo();
    Follow(_event.PressPosition);  // a drag that is broken off leads nowhere
    EndDrag();
}

}  // namespace engine
