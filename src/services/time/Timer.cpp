#include "services/time/Timer.h"

#include "engine/base/Clock.h"
#include "engine/tween/Sequence.h"

#include <algorithm>
#include <stdexcept>

namespace services {

Timer::Timer(float tickInterval) : _tickInterval(tickInterval) {
    if (!(tickInterval > 0)) throw std::invalid_argument("tickInterval: Tick period must be greater than 0");
}

void Timer::SetTime(float seconds) {
    _time = seconds;
    UpdateLastTickTime();
    Tick.Raise(seconds);
}

void Timer::UpdateLastTickTime() {
    _lastTickTime = engine::Clock().Real();
}

void Timer::CountToNow() {
    SetTime(_time + static_cast<float>(std::max(0.0, engine::Clock().Real() - _lastTickTime)));
}

void Timer::Start() {
    if (IsStarted()) return;
    UpdateLastTickTime();
    _ticks = engine::Sequence(*this).CallAt(_tickInterval, [this] { CountToNow(); }).Loops(-1);
}

void Timer::Pause() {
    Kill(_ticks);
}

void Timer::Reset(bool keepActive) {
    const bool wasStarted = IsStarted();
    Pause();
    SetTime(0);
    if (wasStarted && keepActive) Start();
}

void Timer::Restart() {
    Pause();
    SetTime(0);
    Start();
}

void Timer::Freeze() {
    if (!_ticks.Playing()) return;
    _ticks.Pause();
    CountToNow();
}

void Timer::Thaw() {
    UpdateLastTickTime();
    _ticks.Play();
}

}  // namespace services
