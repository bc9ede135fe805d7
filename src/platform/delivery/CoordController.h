#pragma once

#include "engine/run/Routine.h"
#include "platform/delivery/CacheController.h"
#include "platform/network/Ask.h"
#include "platform/network/ServerLink.h"

#include <string>
#include <vector>

namespace platform {

/// Knows the content networks that deliver resources. It begins with those of the last run and asks the
/// service until it answers, with growing pauses.
class CoordController final : public engine::Tracked {
public:
    CoordController(const ServerLink& link, CacheController& cache, VNetwork& network);

    const std::vector<std::string>& CDNs() const { return _cdns; }
    /// Somebody waits for a network: ask now, and begin again with the shortest pause.
    void ResetRequestCoordCooldown();
    /// Forgets the known networks and asks for others.
    void RefreshCDNs();

private:
    void RequestCoordUntilGot();
    void OnAnswer(const AskResult<CoordResponseModelV2>& answer);
    void TryLater();

    const ServerLink& _link;
    CacheController& _cache;
    Ask<CoordResponseModelV2> _coord;
    std::vector<std::string> _cdns;
    std::size_t _failures = 0;
    engine::RoutineHandle _pause;
};

}  // namespace platform
