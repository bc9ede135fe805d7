#include "engine/base/Clock.h"

#include "engine/base/Singletons.h"

#include <ctime>

namespace engine {

namespace {

class SystemTime final : public TimeSource {
public:
    double Real() const override {
        timespec now{};
        clock_gettime(CLOCK_BOOTTIME, &now);  // this clock goes on while the device sleeps
        return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
    }
    Date UtcNow() const override {
        timespec now{};
        clock_gettime(CLOCK_REALTIME, &now);
        return Date::FromUnix(now.tv_sec) + Duration{now.tv_nsec / 100};
    }
    Duration LocalOffset(Date utc) const override {
        const std::time_t seconds = utc.ToUnix();
        std::tm local{};
        ::tzset();  // reads the time zone again, because the player may travel while the game runs
        localtime_r(&seconds, &local);
        return Duration::Seconds(static_cast<double>(local.tm_gmtoff));
    }
};

}  // namespace

FrameClock& Clock() {
    return Singleton<FrameClock>();
}

FrameClock::FrameClock() : _source(std::make_shared<SystemTime>()) {}

void FrameClock::Advance(double seconds) {
    UnscaledDt = static_cast<float>(seconds);
    Dt = UnscaledDt * TimeScale;
    PassOver(seconds);
    ++Frame;
}

void FrameClock::PassOver(double seconds) {
    UnscaledTime += seconds;
    Time += seconds * static_cast<double>(TimeScale);
}

Date FrameClock::ToLocal(Date date) const {
    return date.Kind() == DateKind::Local ? date : (date + _source->LocalOffset(date)).As(DateKind::Local);
}

Date FrameClock::ToUtc(Date date) const {
    if (date.Kind() == DateKind::Utc) return date;
    // The offset of local time from UTC may change around this date, as when summer time begins. So the first
    // offset gives only a guess in UTC, and the offset at that guess gives the result.
    const Date guess = date - _source->LocalOffset(date);
    return (date - _source->LocalOffset(guess)).As(DateKind::Utc);
}

}  // namespace engine
