#include "engine/run/Frame.h"

#include "engine/base/Clock.h"
#include "engine/base/Guarded.h"
#include "engine/base/Singletons.h"
#include "engine/device/Device.h"

#include <algorithm>

namespace engine {

FrameLoop& Frames() {
    return Singleton<FrameLoop>();
}

void FrameLoop::Attach(Step step, std::string name, std::function<void()> part, Rest rest) {
    _parts[static_cast<std::size_t>(step)].push_back({std::move(name), std::move(part), std::move(rest)});
}

void FrameLoop::AttachFirst(Step step, std::string name, std::function<void()> part, Rest rest) {
    _parts[static_cast<std::size_t>(step)].push_front({std::move(name), std::move(part), std::move(rest)});
}

// If the `Rest` function of an engine's part throws, that part gets every frame, like a part without such a
// function.
double FrameLoop::Part::RestsFor() const {
    double rest = 0;
    if (Rest) Guarded(Name, [&] { rest = Rest(); });
    return rest;
}

double FrameLoop::RestsFor() const {
    double shortest = Forever;
    for (const auto& step : _parts) {
        for (const Part& part : step) {
            shortest = std::min(shortest, part.RestsFor());
            if (shortest <= 0) return 0;
        }
    }
    return shortest;
}

std::vector<std::pair<std::string, double>> FrameLoop::Awake(double seconds) const {
    std::vector<std::pair<std::string, double>> awake;
    for (const auto& step : _parts) {
        for (const Part& part : step) {
            const double rest = part.RestsFor();
            if (rest < seconds) awake.emplace_back(part.Name, rest);
        }
    }
    return awake;
}

void FrameLoop::Wake() {
    const std::lock_guard guard(_wakerLock);
    if (_waker) _waker();
}

void FrameLoop::SetWaker(std::function<void()> wake) {
    const std::lock_guard guard(_wakerLock);
    _waker = std::move(wake);
}

void FrameLoop::RunStep(Step step) {
    _current = step;
    const auto& parts = _parts[static_cast<std::size_t>(step)];
    for (std::size_t i = 0; i < parts.size(); ++i) Guarded(parts[i].Name, parts[i].Run);
}

void FrameLoop::Run(double seconds, bool isDrawn) {
    Clock().Advance(seconds);
    for (int i = 0; i < static_cast<int>(Step::Count); ++i) {
        const auto step = static_cast<Step>(i);
        if (!isDrawn && (step == Step::Cameras || step == Step::Canvases)) continue;
        RunStep(step);
        if (step != Step::Layout) continue;
        const Vec2 before = std::exchange(_screen, Device().Size());
        if (before == _screen || before == Vec2{}) continue;
        // The device was turned. Whatever follows others in `OnLate` can see their new places only now, and
        // would be drawn at its old place once. No time passes meanwhile, or lists that run on would leap.
        Clock().Dt = Clock().UnscaledDt = 0;
        RunStep(Step::Late);
        RunStep(Step::Layout);
    }
}

void FrameLoop::DrawNow() {
    RunStep(Step::Layout);
    RunStep(Step::Cameras);
    RunStep(Step::Canvases);
}

}  // namespace engine
