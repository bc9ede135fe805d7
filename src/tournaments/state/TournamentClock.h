#pragma once

#include "core/runtime/Deadline.h"
#include "engine/base/Event.h"

#include <cstdint>

namespace tournaments {

/// Time as the tournament server has it: the device's, until the server has told its own. From then on it is
/// right for as long as the game runs, asleep or not, whatever the device's clock says.
class TournamentClock {
public:
    /// Seconds since 1970.
    void Told(std::int64_t serverNow);
    bool IsTold() const { return _isTold; }
    /// It was another time than everybody thought.
    engine::Event<> Moved;

    std::int64_t Now() const;
    /// A moment of the device's clock on the server's.
    std::int64_t FromDevice(std::int64_t deviceTime) const;
    const core::ServerClock& Clock() const { return _clock; }

private:
    core::ServerClock _clock;
    bool _isTold = false;
};

}  // namespace tournaments
