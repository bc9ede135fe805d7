#pragma once

#include "engine/base/Event.h"
#include "engine/run/Routine.h"
#include "platform/delivery/CacheController.h"
#include "platform/network/Ask.h"
#include "platform/network/ServerLink.h"

#include <string>
#include <vector>

namespace platform {

/// Keeps the list of content networks that deliver resources. At first this is the list that was saved last.
/// The coordinator is asked for a new one until it answers, with longer and longer pauses.
class CoordController final : public engine::Tracked {
public:
    CoordController(const ServerLink& link, CacheController& cache, VNetwork& network);

    const std::vector<std::string>& CDNs() const { return _cdns; }
    engine::Event<> OnCDNsUpdated;  // raised when the service has named networks
    /// Call this when the player waits for a network: the service is asked now, and the pauses between
    /// attempts begin again with the shortest one.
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
