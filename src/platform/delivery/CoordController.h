#pragma once

#include "engine/run/Routine.h"
#include "platform/delivery/CacheController.h"
#include "platform/network/ServerLink.h"
#include "platform/network/VNetwork.h"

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

private:
    void RequestCoordUntilGot();
    void OnAnswer(const std::string& body);
    void TryLater();

    const ServerLink& _link;
    CacheController& _cache;
    VNetwork& _network;
    std::vector<std::string> _cdns;
    bool _isAsking = false;
    std::size_t _failures = 0;
    engine::RoutineHandle _pause;
};

}  // namespace platform
