#include "tournaments/state/TournamentClock.h"

#include "engine/base/Clock.h"

namespace tournaments {

void TournamentClock::Told(std::int64_t serverNow) {
    _clock = core::ServerClock(engine::Date::FromUnix(serverNow));
    _isTold = true;
}

std::int64_t TournamentClock::Now() const {
    return _clock.UtcNow().ToUnix();
}

std::int64_t TournamentClock::FromDevice(std::int64_t deviceTime) const {
    return deviceTime - (engine::Clock().UtcNow().ToUnix() - Now());
}

}  // namespace tournaments
