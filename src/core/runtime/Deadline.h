#pragma once

#include "engine/base/Date.h"
#include "engine/run/Routine.h"

#include <functional>
#include <optional>

namespace core {

/// The time of the world: the device's, until a server has told its own. That is carried on by the steady
/// clock, so turning the device's clock changes nothing.
class ServerClock {
public:
    ServerClock() = default;
    explicit ServerClock(engine::Date toldNow);

    engine::Date UtcNow() const;

private:
    struct Reading {
        engine::Date Told;
        double Real;  // of the steady clock, when it was told
    };
    std::optional<Reading> _reading;  // none: the device's clock
};

/// Calls back once, at a date: on time while the game runs, and else as soon as it is back, after a trip to
/// the background, a night asleep or a clock that somebody turned.
///   _end.Start(tournament.End, [this] { ShowResult(); });
class Deadline final : public engine::Tracked {
public:
    /// In UTC, or on the player's own clock: a local date stays that day and time wherever they travel. It
    /// takes the place of an earlier one. A date that has passed calls back in the next frame.
    void Start(engine::Date end, std::function<void()> onReached, ServerClock clock = {});
    void Stop();

    bool IsRunning() const { return _wait.Running(); }
    /// Never below zero; zero before the first start.
    engine::Duration Left() const;

private:
    void Wait();

    engine::Date _end;
    ServerClock _clock;
    std::function<void()> _onReached;
    engine::RoutineHandle _wait;
};

}  // namespace core
