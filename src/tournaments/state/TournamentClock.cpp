#include "tournaments/state/TournamentClock.h"

#include "engine/base/Clock.h"

#include <cstdlib>

namespace tournaments {

void TournamentClock::Told(std::int64_t serverNow) {
    const std::int64_t before = Now();
    _clock = core::ServerClock(engine::Date::FromUnix(serverNow));
    _isTold = true;
    constexpr int onItsWay = 5;  // seconds that an answer usually takes
    if (std::abs(Now() - before) > onItsWay) Moved.Raise();
}

std::int64_t TournamentClock::Now() const {
    return _clock.UtcNow().ToUnix();
}

std::int64_t TournamentClock::FromDevice(std::int64_t deviceTime) const {
    return deviceTime - (engine::Clock().UtcNow().ToUnix() - Now());
}

}  // namespace tournaments
