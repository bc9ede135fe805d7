#pragma once

#include "engine/base/Event.h"
#include "engine/tween/Tween.h"

#include <functional>
#include <utility>

namespace services {

/// A stopwatch that tells its time at a steady interval. It counts by the device's steady clock, sleep
/// included. What passed since the last tick is lost when it is paused.
class Timer : public engine::Tracked {
public:
    /// In seconds; throws unless it is above 0.
    explicit Timer(float tickInterval);

    /// Whenever the time is set, with its value.
    engine::Event<float> Tick;

    float Time() const { return _time; }
    void SetTime(float seconds);
    bool IsStarted() const { return _ticks.Active(); }

    virtual void Start();
    void Pause();
    /// To 0. One that runs goes on only with `keepActive`.
    void Reset(bool keepActive);
    void Restart();
    /// What passed since the last tick doesn't count.
    void UpdateLastTickTime();

protected:
    /// Stands still, with the time up to now counted, until it is thawed. Only for a started one.
    void Freeze();
    void Thaw();

private:
    void CountToNow();

    const float _tickInterval;
    float _time = 0;
    double _lastTickTime = 0;  // of the steady clock
    engine::Tween _ticks;      // active while the timer is started
};

/// A timer that counts only while the state given by its owner allows it.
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
