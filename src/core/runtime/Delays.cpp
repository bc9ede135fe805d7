#include "core/runtime/Delays.h"

#include <cmath>

namespace core {

engine::RoutineHandle DelayFrames(engine::Tracked& owner, std::function<void()> action, int frames) {
    return engine::Run(owner, [action = std::move(action), frames]() -> engine::Routine {
        for (int frame = 0; frame < frames; ++frame) co_await engine::EndOfFrame();
        action();
    });
}

engine::RoutineHandle InvokeAction(
    engine::Tracked& owner, std::function<void()> action, float seconds, Time time) {
    constexpr float shortest = 0.001f;
    return engine::Run(owner, [action = std::move(action), seconds, time]() -> engine::Routine {
        if (std::abs(seconds) < shortest) {
            co_await engine::NextFrame();
        } else if (seconds > 0) {
            co_await (time == Time::Real ? engine::RealSeconds(seconds) : engine::Seconds(seconds));
        }
        action();
    });
}

}  // namespace core
