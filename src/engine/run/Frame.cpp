#include "engine/run/Frame.h"

#include "engine/base/Clock.h"
#include "engine/base/Guarded.h"
#include "engine/base/Services.h"

namespace engine {

FrameLoop& Frames() {
    return Service<FrameLoop>();
}

void FrameLoop::Attach(Step step, std::string name, std::function<void()> part) {
    _parts[static_cast<std::size_t>(step)].push_back({std::move(name), std::move(part)});
}

void FrameLoop::AttachFirst(Step step, std::string name, std::function<void()> part) {
    auto& parts = _parts[static_cast<std::size_t>(step)];
    parts.insert(parts.begin(), {std::move(name), std::move(part)});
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
    }
}

void FrameLoop::DrawNow() {
    RunStep(Step::Layout);
    RunStep(Step::Cameras);
    RunStep(Step::Canvases);
}

}  // namespace engine
