#include "ui/windows/EarlyPresses.h"

#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "engine/draw/Camera.h"
#include "engine/input/HitTest.h"

#include <utility>

namespace ui {

namespace {

constexpr double Patience = 1;     // seconds after which an early press is dropped
constexpr double DoubleTap = 0.3;  // seconds in which a second press is the same as the first

bool IsIn(const engine::Node* node, const engine::Node* window) {
    while (node && node != window) node = node->Parent();
    return node && window;
}

}  // namespace

EarlyPresses::EarlyPresses(const IWindowsManager& windows) : _windows(windows) {
    engine::RawEvents().Pointer.Add(*this, &EarlyPresses::Hear);
}

void EarlyPresses::Hear(const engine::RawPointer& pointer) {
    using enum engine::PointerPhase;
    if (pointer.Phase == Down) return Begin(pointer);
    if (!_tap || pointer.Id != _tap->Finger.Id) return;
    if (pointer.Phase == Up) _tap->IsReleased = true;
    const float way = (pointer.Position - _tap->Finger.Position).Length() / engine::Device().Scale();
    if (way >= engine::DragDistance) _tap.reset();
}

void EarlyPresses::Begin(const engine::RawPointer& pointer) {
    const engine::RawPointer before = std::exchange(_latest, pointer);
    const double now = engine::Clock().UnscaledTime, passed = now - std::exchange(_latestTime, now);
    const float way = (pointer.Position - before.Position).Length() / engine::Device().Scale();
    _tap.reset();
    IWindowController* top = _windows.GetTop();
    if (!top || _windows.PressesNow() != Presses::Wait ||
        (passed < DoubleTap && way < 2 * engine::DragDistance))
        return;
    Tap tap{{top, now}, pointer, {}};
    for (const engine::Hit& hit : engine::SeenAt(pointer.Position)) {
        const bool isOnTop = IsIn(hit.Node, top->GetView());
        if (isOnTop) tap.Button = hit.Node->InParents<engine::Button>();
        // The player sees the window below through a half transparent graphic, and may have meant a button
        // there.
        if (!tap.Button && hit.Graphic->Color.A < 1) continue;
        if (const auto* tab = hit.Node->InParents<TabBarButton>()) tap.Tab = tab->Type();
        break;
    }
    if (tap.Button || tap.Tab != TabBarButtonType::Empty) _tap = tap;
}

bool EarlyPresses::IsStillMeant(const Early& press) const {
    return press.Window && press.Window == _windows.GetTop() &&
           engine::Clock().UnscaledTime - press.Time <= Patience;
}

bool EarlyPresses::Follow(bool isBackPressed) {
    const Presses now = _windows.PressesNow();
    if (now == Presses::AreLost) {
        _back.reset();
        _tap.reset();
        return false;
    }
    if (_back && !IsStillMeant(*_back)) _back.reset();
    if (_tap && !IsStillMeant(*_tap)) _tap.reset();
    if (now == Presses::Wait) {
        if (isBackPressed) _back = Early{_windows.GetTop(), engine::Clock().UnscaledTime};
        return false;
    }
    if (_tap && _tap->IsReleased) Do(*std::exchange(_tap, {}));
    return std::exchange(_back, {}).has_value() || isBackPressed;
}

engine::Button* EarlyPresses::ButtonOf(const Tap& tap) const {
    if (tap.Tab == TabBarButtonType::Empty) return tap.Button.Get();
    for (TabBarButton* tab : tap.Window->GetView()->AllBelow<TabBarButton>()) {
        if (tab->Type() == tap.Tab) return &tab->Button();
    }
    return nullptr;
}

/// Repeats the press as a touch of the screen. So the press does nothing if something covers the button by
/// now.
void EarlyPresses::Do(const Tap& tap) const {
    const engine::Button* button = ButtonOf(tap);
    if (!button || !button->GetNode().ActiveInTree()) return;
    const engine::Rect& rect = engine::RectOf(button->GetNode());
    const engine::Vec2 at = engine::WorldToScreen(rect.GetNode().WorldMatrix() * rect.Box().Center());
    for (const auto phase : {engine::PointerPhase::Down, engine::PointerPhase::Up}) {
        engine::RawEvents().Pointer.Raise({tap.Finger.Id, phase, at, {}});
    }
}

}  // namespace ui
