#include "core/runtime/Deadline.h"

#include "engine/base/Clock.h"
#include "engine/device/Device.h"

#include <algorithm>
#include <utility>

namespace core {

namespace {

// Seconds until the clock is read again, because players may change it while the game runs.
constexpr double LongestWait = 10;

}  // namespace

ServerClock::ServerClock(engine::Date toldNow) : _reading(Reading{toldNow, engine::Clock().Real()}) {}

engine::Date ServerClock::UtcNow() const {
    if (!_reading) return engine::Clock().UtcNow();
    return _reading->Told + engine::Duration::Seconds(engine::Clock().Real() - _reading->Real);
}

void Deadline::Start(engine::Date end, std::function<void()> onReached, ServerClock clock) {
    Stop();
    _end = end;
    _clock = clock;
    _onReached = std::move(onReached);
    // Reads the clock at once when the game comes back from the background.
    engine::Device().Pause.Add(*this, [this](bool isPaused) {
        if (!isPaused) Wait();
    });
    Wait();
}

void Deadline::Stop() {
    _wait.Stop();
    engine::Device().Pause.RemoveAll(*this);
    _onReached = {};
}

engine::Duration Deadline::Left() const {
    const engine::Date now = _clock.UtcNow();
    const bool isLocal = _end.Kind() == engine::DateKind::Local;
    return std::max(_end - (isLocal ? engine::Clock().ToLocal(now) : now), engine::Duration{});
}

void Deadline::Wait() {
    _wait.Stop();
    _wait = engine::Run(*this, [this]() -> engine::Routine {
        co_await engine::NextFrame();
        while (Left().Ticks > 0) {
            co_await engine::RealSeconds(static_cast<float>(std::min(Left().TotalSeconds(), LongestWait)));
        }
        // The callback comes last, because it may start this deadline again or destroy it.
        const auto onReached = std::exchange(_onReached, {});
        engine::Device().Pause.RemoveAll(*this);
        _wait = {};
        if (onReached) onReached();
    });
}

}  // namespace core
