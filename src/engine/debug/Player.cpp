#include "engine/debug/Player.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Singletons.h"
#include "engine/data/Files.h"
#include "engine/data/ValueText.h"
#include "engine/debug/Screenshot.h"
#include "engine/device/Device.h"
#include "engine/device/RawInput.h"
#include "engine/draw/Camera.h"
#include "engine/layout/Rect.h"
#include "engine/net/Http.h"
#include "engine/plugins/Notifications.h"
#include "engine/run/Frame.h"
#include "engine/run/Tasks.h"
#include "engine/scene/Scenes.h"

#include <SDL_keycode.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

namespace engine {

namespace {

constexpr double FrameTime = 1.0 / 60;

struct Drawing {
    bool IsOn = false;
    Path Film;  // the folder for its pictures; empty: there is no film
    int FilmPictures = 0;
};

/// Saves the pictures that have become due. There is one for each half second.
void FilmOn(Drawing& drawing) {
    constexpr double pause = 0.5;
    constexpr int height = 160;
    while (Clock().UnscaledTime >= pause * drawing.FilmPictures) {
        const std::string name = Format("{0:0000}.png", drawing.FilmPictures++);
        const auto saved = Files().Write(drawing.Film / name, ToPng(TakeScreenshot().Shrunk(height)));
        if (!saved) throw std::runtime_error(saved.Fault());
    }
}

ManualTime& HandClock() {
    if (auto* time = dynamic_cast<ManualTime*>(Clock().Source().get())) return *time;
    throw std::logic_error("only a clock that stands still can be moved by hand");
}

/// Brings the game back from the background before a touch, because players can't touch it there. The back
/// key in the menu sends the game to the background.
void ComeBack() {
    if (Device().InBackground()) Device().SetBackground(false);
}

void Raise(int finger, PointerPhase phase, Vec2 at, Vec2 wheel = {}) {
    ComeBack();
    RawEvents().Pointer.Raise({finger, phase, at * Device().Scale(), wheel});
}

/// Runs frames for some seconds. Calls the function before each, with the part of the time that is over, from
/// 0 to 1. The caller runs the last frame, in which it also lifts the finger.
template <class F>
void ForFrames(Player& player, double seconds, F&& function) {
    const int frames = std::max(1, static_cast<int>(std::lround(seconds / FrameTime)));
    for (int i = 1; i <= frames; ++i) {
        function(static_cast<float>(i) / static_cast<float>(frames));
        if (i < frames) player.Step();
    }
}

void AddReached(const Node& from, std::string_view path, std::vector<Node*>& found) {
    const std::string_view name = TakeUntil('/', path);
    for (const auto& child : from.Children()) {
        if (child->Name != name || !child->Active()) continue;
        if (path.empty()) {
            found.push_back(child.get());
        } else {
            AddReached(*child, path, found);
        }
    }
}

void AddBelow(const Node& top, std::string_view path, std::vector<Node*>& found) {
    if (!top.Active()) return;
    AddReached(top, path, found);
    for (const auto& child : top.Children()) AddBelow(*child, path, found);
}

}  // namespace

std::vector<Node*> FindAllShown(std::string_view path) {
    std::vector<Node*> found;
    for (const Node* top : Scenes().Tops()) AddBelow(*top, path, found);
    return found;
}

Node* FindShown(std::string_view path) {
    std::int64_t number = 1;
    if (const std::size_t mark = path.rfind('#'); mark != path.npos) {
        if (!ParseWhole(path.substr(mark + 1), number)) return nullptr;
        path = path.substr(0, mark);
    }
    const auto found = FindAllShown(path);
    const bool isThere = number > 0 && number <= static_cast<std::int64_t>(found.size());
    return isThere ? found[number - 1] : nullptr;
}

Vec2 MiddleOf(const Node& node) {
    const Vec2 world = node.WorldMatrix() * RectOf(node).Box().Center();
    return WorldToScreen(world) / Device().Scale();
}

void Player::DrawFrames() {
    Singleton<Drawing>().IsOn = true;
}

void Player::Film(std::string folder) {
    Singleton<Drawing>().Film = std::move(folder);
}

void Player::Step(double seconds) {
    auto& drawing = Singleton<Drawing>();
    HandClock().Advance(seconds);
    Frames().Run(seconds, drawing.IsOn);
    Tasks().Wait();  // other threads finish first, so that a script always gives the same result
    if (drawing.Film.empty()) return;
    WaitForAnswers();  // so that each comes in the same frame each time
    FilmOn(drawing);
}

void Player::Run(double seconds) {
    for (double left = seconds; left > 1e-9; left -= FrameTime) Step(std::min(left, FrameTime));
}

void Player::Press(Vec2 at, int finger) {
    Raise(finger, PointerPhase::Down, at);
    Step();
}
void Player::Move(Vec2 to, int finger) {
    Raise(finger, PointerPhase::Move, to);
    Step();
}
void Player::Release(Vec2 at, int finger) {
    Raise(finger, PointerPhase::Up, at);
    Step();
}

void Player::Tap(Vec2 at) {
    Press(at);
    Release(at);
}
void Player::Tap(const Node& node) {
    Tap(MiddleOf(node));
}
void Player::Tap(std::string_view path) {
    const Node* node = FindShown(path);
    if (!node) throw std::runtime_error("no node '" + std::string(path) + "' is shown");
    Tap(*node);
}

void Player::Drag(Vec2 from, Vec2 to, double seconds) {
    Press(from);
    ForFrames(*this, seconds, [&](float share) { Raise(1, PointerPhase::Move, Lerp(from, to, share)); });
    Release(to);
}

void Player::Pinch(Vec2 center, float from, float to, double seconds) {
    const auto aside = [](float distance) { return Vec2{distance / 2, 0}; };
    Raise(1, PointerPhase::Down, center - aside(from));
    Raise(2, PointerPhase::Down, center + aside(from));
    Step();
    ForFrames(*this, seconds, [&](float share) {
        const Vec2 away = aside(Lerp(from, to, share));
        Raise(1, PointerPhase::Move, center - away);
        Raise(2, PointerPhase::Move, center + away);
    });
    Raise(1, PointerPhase::Up, center - aside(to));
    Raise(2, PointerPhase::Up, center + aside(to));
    Step();
}

void Player::Wheel(Vec2 at, float steps) {
    Raise(0, PointerPhase::Wheel, at, {0, steps});
    Step();
}

void Player::Key(int code) {
    ComeBack();
    RawEvents().Key.Raise({.Code = code, .IsDown = true});
    RawEvents().Key.Raise({.Code = code, .IsDown = false});
    Step();
}
void Player::Back() {
    Key(SDLK_ESCAPE);
}

void Player::Type(const std::string& text) {
    RawEvents().Text.Raise(text);
    Step();
}

void Player::Background(double seconds) {
    auto& device = Device();
    device.SetBackground(true);
    HandClock().Advance(seconds);
    (void)Notifications().TakeDue();
    device.SetBackground(false);
    Step();
}

}  // namespace engine
