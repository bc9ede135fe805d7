#include "platform/delivery/CoordController.h"

#include "core/runtime/Delays.h"
#include "core/serializer/Records.h"
#include "engine/net/Reachability.h"
#include "platform/delivery/WharfAnalytics.h"

#include <algorithm>
#include <limits>

namespace platform {

CoordController::CoordController(const ServerLink& link, CacheController& cache, VNetwork& network)
    : _link(link), _cache(cache), _network(network), _cdns(cache.GetCachedCdns()) {
    RequestCoordUntilGot();
}

void CoordController::ResetRequestCoordCooldown() {
    _failures = 0;
    RequestCoordUntilGot();
}

void CoordController::RequestCoordUntilGot() {
    if (_isAsking) return;
    _pause.Stop();
    if (engine::Reachability() == engine::Reach::None) return TryLater();
    _isAsking = true;
    _network.Get({
        .Url = _link.Link + "coord",
        .Priority = std::numeric_limits<int>::max(),
        .Headers = {{"Content-Type", "application/octet-stream"}},
        .TimeOutSeconds = static_cast<float>(_link.Timeout),
        .OnSuccess = engine::Guard(
            *this, [this](const VNetworkRequestSucceedResult& result) { OnAnswer(result.Body()); }),
        .OnFailed = engine::Guard(*this, [this](const VNetworkRequestFailedResult&) { TryLater(); }),
        .InternetCheck = false,
    });
}

void CoordController::OnAnswer(const std::string& body) {
    auto answer = core::ReadRecord<CoordResponseModelV2>(body);
    if (!answer) return TryLater();
    _cdns = std::move(answer->Content.Cdns);
    if (_cdns.empty()) return TryLater();
    _isAsking = false;
    _cache.CacheCdns({_cdns});
}

void CoordController::TryLater() {
    _isAsking = false;
    const auto& delays = _link.RequestDelays;
    const int pause = delays.empty() ? 30 : delays[std::min(_failures, delays.size() - 1)];
    ++_failures;
    _pause = core::InvokeAction(
        *this, [this] { RequestCoordUntilGot(); }, static_cast<float>(pause));
}

}  // namespace platform
