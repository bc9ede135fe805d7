#pragma once

#include "engine/base/Date.h"

#include <cstdint>
#include <memory>

namespace engine {

/// The source of all time: the machine's clock, or one that a test sets.
class TimeSource {
public:
    virtual ~TimeSource() = default;
    virtual double Real() const = 0;  // seconds of a steady clock, which also counts the device's sleep
    virtual Date UtcNow() const = 0;
    virtual Duration LocalOffset(Date utc) const = 0;
};

/// The time that the game's world sees. Only a turn of the device changes the fields during a frame.
class FrameClock {
public:
    FrameClock();

    double Time = 0;  // seconds since the start, scaled by `TimeScale`
    float Dt = 0;
    float TimeScale = 1;
    double UnscaledTime = 0;
    float UnscaledDt = 0;
    std::int64_t Frame = 0;

    double Real() const { return _source->Real(); }
    Date UtcNow() const { return _source->UtcNow(); }
    Duration LocalOffset() const { return _source->LocalOffset(UtcNow()); }
    Date Now() const { return (UtcNow() + LocalOffset()).As(DateKind::Local); }
    Date ToLocal(Date date) const;
    Date ToUtc(Date date) const;

    void SetSource(std::shared_ptr<TimeSource> source) { _source = std::move(source); }
    const std::shared_ptr<TimeSource>& Source() const { return _source; }
    /// Begins a frame that lasts this many seconds. Only the frame loop calls this.
    void Advance(double seconds);
    /// Adds time in which no frame was needed, because nothing had to change.
    void PassOver(double seconds);

private:
    std::shared_ptr<TimeSource> _source;
};

/// A clock that stands still until somebody moves it: for scripts and tests.
class ManualTime final : public TimeSource {
public:
    double Seconds = 1000;
    // At first, this clock's local time is 10:24 on 14 August, while its UTC is still on 13 August. So tests
    // notice code that mixes up local time and UTC.
    Date Utc = Date::Of(2026, 8, 13, 23, 24, 0, DateKind::Utc);
    Duration Offset = Duration::Hours(11);

    void Advance(double seconds) {
        Seconds += seconds;
        Utc = Utc + Duration::Seconds(seconds);
    }
    double Real() const override { return Seconds; }
    Date UtcNow() const override { return Utc; }
    Duration LocalOffset(Date) const override { return Offset; }
};

FrameClock& Clock();

}  // namespace engine
