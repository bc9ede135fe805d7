#pragma once

#include "core/runtime/Deadline.h"
#include "engine/base/Event.h"

#include <cstdint>

namespace tournaments {

/// The tournament server's clock. Until the server has sent its time, this is the device's time. From then on
/// it is right until the game ends, also after sleep, whatever the device's clock says.
class TournamentClock {
public:
    /// Seconds since 1970.
    void Told(std::int64_t serverNow);
    bool IsTold() const { return _isTold; }
    /// Raised when the server's time differs from the one that was used until now.
    engine::Event<> Moved;

    std::int64_t Now() const;
    /// Converts a time of the device's clock to the server's.
    std::int64_t FromDevice(std::int64_t deviceTime) const;
    const core::ServerClock& Clock() const { return _clock; }

private:
    core::ServerClock _clock;
    bool _isTold = false;
};

}  // namespace tournaments
