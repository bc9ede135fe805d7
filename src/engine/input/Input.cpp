#include "engine/input/Input.h"

#include "engine/base/Clock.h"
#include "engine/base/Singletons.h"
#include "engine/data/Types.h"
#include "engine/device/Device.h"
#include "engine/draw/Image.h"
#include "engine/input/Button.h"
#include "engine/input/HitTest.h"
#include "engine/input/Notify.h"
#include "engine/input/ScrollView.h"
#include "engine/input/Slider.h"
#include "engine/input/TouchReceiver.h"
#include "engine/run/Frame.h"
#include "engine/scene/TemplateDefaults.h"

#include <SDL_keycode.h>

#include <algorithm>
#include <utility>

namespace engine {

PlayerInput& Input() {
    return Singleton<PlayerInput>();
}

PlayerInput::PlayerInput() {
    RawEvents().Pointer.Add(*this, [this](const RawPointer& pointer) {
        const Box keyboard = Device().KeyboardArea();
        const bool isOnKeyboard = keyboard.Height > 0 && keyboard.Contains(pointer.Position);
        if (pointer.Phase != PointerPhase::Down || !isOnKeyboard) _waiting.push_back(pointer);
    });
    RawEvents().Key.Add(*this, [this](const RawKey& key) {
        if (!key.IsDown || key.IsRepeat || (key.Code != SDLK_ESCAPE && key.Code != SDLK_AC_BACK)) return;
        if (!_hasFocus) return;  // the key is for a window of the system, which covers the game
        if (Device().KeyboardArea().Height > 0) {
            Device().ShowKeyboard(false);  // while the keyboard is open, the back key only closes it
        } else {
            _isBackWaiting = true;
        }
    });
    Device().Focus.Add(*this, [this](bool isFocused) { _hasFocus = isFocused; });
    Device().Pause.Add(*this, [this](bool isPaused) {
        if (isPaused) CancelAll();
    });
    Device().Resized.Add(*this, [this, size = Device().Size()]() mutable {
        // What a turned screen brings below a resting finger isn't what the finger has pressed.
        if (std::exchange(size, Device().Size()) != Device().Size()) CancelAll();
    });
    Frames().Attach(
        Step::Pointers,
        "pointers",
        [this] { RunFrame(); },
        [this] {
            return _waiting.empty() && _presses.empty() && _touches.empty() && !_isBackWaiting ? Forever : 0;
        });
}

void PlayerInput::Focus(Node* node) {
    if (_focused == node) return;
    _focused = node;
    FocusChanged.Raise();
}

void PlayerInput::RunFrame() {
    _isBackPressed = std::exchange(_isBackWaiting, false);
    _isAnyPressed = false;
    for (const RawPointer& pointer : std::exchange(_waiting, {})) Take(pointer);
    for (const auto& press : std::vector(_presses)) press->Check();
    while (!MultiTouch && _presses.size() > 1) End(_presses.back()->Id());

    std::vector<Touch> touches;
    for (const auto& press : _presses) {
        const auto before =
            std::ranges::find_if(_touches, [&](const Touch& touch) { return touch.Id == press->Id(); });
        const Vec2 from = before == _touches.end() ? press->Position() : before->Position;
        touches.push_back({press->Id(), press->Position(), press->Position() - from});
    }
    _touches = std::move(touches);
}

std::shared_ptr<Press> PlayerInput::Find(int id) const {
    const auto at = std::ranges::find_if(_presses, [id](const auto& press) { return press->Id() == id; });
    return at == _presses.end() ? nullptr : *at;
}

void PlayerInput::End(int id) {
    const auto press = Find(id);
    std::erase(_presses, press);
    if (press) press->Cancel();
}

void PlayerInput::SetClicked(Node& button, Vec2 position) {
    _clicked = button;
    _clickedAt = position;
    _clickTime = Clock().UnscaledTime;
}

bool PlayerInput::IsStray(const Node* button, Vec2 position) const {
    constexpr double longest = 0.4;  // seconds between the two taps
    constexpr float farthest = 20;   // units
    if (button && _clicked == button) return false;
    return Clock().UnscaledTime - _clickTime < longest &&
           (position - _clickedAt).Length() < farthest * Device().Scale();
}

void PlayerInput::CancelAll() {
    _waiting.clear();
    while (!_presses.empty()) End(_presses.back()->Id());
}

void PlayerInput::Take(const RawPointer& pointer) {
    switch (pointer.Phase) {
    case PointerPhase::Down:
        End(pointer.Id);  // ends an older press of this finger, in case its release was lost
        if (!MultiTouch && !_presses.empty()) return;
        _isAnyPressed = true;
        _presses.push_back(std::make_shared<Press>(pointer.Id, pointer.Position));
        Find(pointer.Id)->Begin();
        break;
    case PointerPhase::Move:
        if (const auto press = Find(pointer.Id)) press->Move(pointer.Position);
        break;
    case PointerPhase::Up:
        if (const auto press = Find(pointer.Id)) {
            std::erase(_presses, press);
            press->Release(pointer.Position);
        }
        break;
    case PointerPhase::Wheel: {
        PointerEvent event;
        event.Id = pointer.Id;
        event.Position = event.PressPosition = pointer.Position;
        event.Wheel = pointer.Wheel;
        Notify(Nearest<Wheel>(HitTest(pointer.Position).Node), &Wheel::OnWheel, event);
        break;
    }
    }
}

namespace {

bool AnswersTouches(const Component& component) {
    return dynamic_cast<const PointerDown*>(&component) || dynamic_cast<const PointerClick*>(&component) ||
           dynamic_cast<const Drag*>(&component);
}

/// Lets touches through pictures and texts whose nodes have no component for touches.
void LetTouchesThrough(Node& node, const Told& told) {
    bool answers = false, isNewAnswer = false;
    for (const auto& component : node.Components()) {
        if (!AnswersTouches(*component)) continue;
        answers = true;
        isNewAnswer = isNewAnswer || told.IsNew(*component);
    }
    for (Graphic* graphic : node.All<Graphic>()) {
        if (told.Says(*graphic, "touchable") || dynamic_cast<TouchArea*>(graphic)) continue;
        if (told.IsNew(*graphic) || isNewAnswer) graphic->Touchable = answers;
    }
}

}  // namespace

void StartInput() {
    AddTemplateDefault(&LetTouchesThrough);
    Types().Add<TouchReceiver, Button, Slider, ScrollView>();
    Input();
    StartScrolling();
}

}  // namespace engine
