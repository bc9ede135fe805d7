#pragma once

#include "engine/base/Date.h"

#include <cstdint>
#include <functional>
#include <memory>

namespace engine {

/// Where time comes from: the machine, or a test's hand.
class TimeSource {
public:
    virtual ~TimeSource() = default;
    virtual double Real() const = 0;  // seconds, steady, counting sleep
    virtual Date UtcNow() const = 0;
    virtual Duration LocalOffset(Date utc) const = 0;
};

/// Time of the frames and of the world. The fields stand still during a frame.
class FrameClock {
public:
    FrameClock();

    double Time = 0;  // scaled seconds since the start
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
    /// Begins a frame that lasts so long. Only the frame calls this.
    void Advance(double seconds);
    /// Time that passes between two frames, because nothing was to happen in it.
    void PassOver(double seconds);

private:
    std::shared_ptr<TimeSource> _source;
};

/// Time that stands still until somebody moves it. Scripts and tests live by it.
class ManualTime final : public TimeSource {
public:
    double Seconds = 1000;
    // It is 10:24 on 14 August here and yesterday at UTC, so that whoever takes one for the other is noticed.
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
