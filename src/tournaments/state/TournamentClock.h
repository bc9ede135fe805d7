#pragma once

#include "core/runtime/Deadline.h"

#include <cstdint>

namespace tournaments {

/// Time as the tournament server has it: the device's, until the server has told its own.
class TournamentClock {
public:
    /// Seconds since 1970.
    void Told(std::int64_t serverNow);
    /// The game was away. Its time goes on, but levels aren't dated by it until the server has told it again.
    void Doubt() { _isSure = false; }
    bool IsSure() const { return _isSure; }

    std::int64_t Now() const;
    /// A moment of the device's clock on the server's.
    std::int64_t FromDevice(std::int64_t deviceTime) const;
    const core::ServerClock& Clock() const { return _clock; }

private:
    core::ServerClock _clock;
    bool _isSure = false;
};

}  // namespace tournaments
