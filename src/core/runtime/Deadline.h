#pragma once

#include "engine/base/Date.h"
#include "engine/run/Routine.h"

#include <functional>
#include <optional>

namespace core {

/// The current time. It comes from the device until a server has sent its time. The steady clock then
/// continues the server's time, so changing the device's clock has no effect.
class ServerClock {
public:
    ServerClock() = default;
    explicit ServerClock(engine::Date toldNow);

    engine::Date UtcNow() const;

private:
    struct Reading {
        engine::Date Told;
        double Real;  // the steady clock when the server's time came
    };
    std::optional<Reading> _reading;  // none while the device's clock is used
};

/// Calls a function once, at a date. If the game isn't running then, or the device's clock is changed, it is
/// called as soon as possible.
///   _end.Start(tournament.End, [this] { ShowResult(); });
class Deadline final : public engine::Tracked {
public:
    /// Calls the function at this date, or in the next frame if it has passed. Replaces an earlier date. It
    /// may be in UTC or local: a local date stays that day and time when the player travels.
    void Start(engine::Date end, std::function<void()> onReached, ServerClock clock = {});
    void Stop();

    bool IsRunning() const { return _wait.Running(); }
    /// The remaining time. Never below 0, and 0 before the first `Start`.
    engine::Duration Left() const;

private:
    void Wait();

    engine::Date _end;
    ServerClock _clock;
    std::function<void()> _onReached;
    engine::RoutineHandle _wait;
};

}  // namespace core
