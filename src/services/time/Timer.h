#pragma once

#include "engine/base/Event.h"
#include "engine/tween/Tween.h"

#include <functional>
#include <utility>

namespace services {

/// A stopwatch that raises an event at a regular interval. It uses the device's steady clock, which also runs
/// while the device sleeps. When the timer is paused, the time since the last tick is lost.
class Timer : public engine::Tracked {
public:
    /// The interval in seconds. Throws unless it is above 0.
    explicit Timer(float tickInterval);

    /// Raised with the new time each time it is set.
    engine::Event<float> Tick;

    float Time() const { return _time; }
    void SetTime(float seconds);
    bool IsStarted() const { return _ticks.Active(); }

    virtual void Start();
    void Pause();
    /// Sets the time to 0. A running timer goes on only with `keepActive`.
    void Reset(bool keepActive);
    void Restart();
    /// Counts from now on: the time since the last tick is dropped.
    void UpdateLastTickTime();

protected:
    /// Stops a started timer until `Thaw` is called. The time up to now counts.
    void Freeze();
    void Thaw();

private:
    void CountToNow();

    const float _tickInterval;
    float _time = 0;
    double _lastTickTime = 0;  // the time of the last tick, by the steady clock
    engine::Tween _ticks;      // active while the timer is started
};

/// A timer that stops while its owner's state says so.
///   TimerFreezable<Reasons> timer([](Reasons reasons) { return reasons != Reasons::None; }, 1);
template <class T>
class TimerFreezable final : public Timer {
public:
    TimerFreezable(std::function<bool(const T&)> isFrozen, float tickInterval)
        : Timer(tickInterval), _isFrozen(std::move(isFrozen)) {}

    void Start() override {
        if (IsStarted()) return;
        Timer::Start();
        if (_isFrozen && _isFrozen(_state)) Freeze();
    }
    const T& FreezeStateData() const { return _state; }
    void SetFreezeStateData(T state) {
        _state = std::move(state);
        if (!IsStarted() || !_isFrozen) return;
        if (_isFrozen(_state)) {
            Freeze();
        } else {
            Thaw();
        }
    }

private:
    std::function<bool(const T&)> _isFrozen;
    T _state{};
};

}  // namespace services
