#include "platform/delivery/CoordController.h"

#include "core/runtime/Delays.h"
#include "engine/net/Reachability.h"

#include <algorithm>
#include <limits>

namespace platform {

CoordController::CoordController(const ServerLink& link, CacheController& cache, VNetwork& network)
    : _link(link), _cache(cache), _coord(*this, network, {.MostBytes = 64 * 1024}),
      _cdns(cache.GetCachedCdns()) {
    RequestCoordUntilGot();
}

void CoordController::ResetRequestCoordCooldown() {
    _failures = 0;
    RequestCoordUntilGot();
}

void CoordController::RefreshCDNs() {
    _cdns.clear();
    ResetRequestCoordCooldown();
}

void CoordController::RequestCoordUntilGot() {
    if (_coord.IsBusy()) return;
    _pause.Stop();
    if (engine::IsOffline()) return TryLater();
    _coord.Get({.Url = _link.Link + "coord",
                   .Headers = {{"Content-Type", "application/octet-stream"}},
                   .TimeOutSeconds = static_cast<float>(_link.Timeout),
                   .RetryDelays = {},
                   .Priority = std::numeric_limits<int>::max()},
        [this](const AskResult<CoordResponseModelV2>& answer) { OnAnswer(answer); });
}

/// The service may name no content networks. Then nothing is downloaded until a later answer names some. The
/// saved list stays, and the next start begins with it.
void CoordController::OnAnswer(const AskResult<CoordResponseModelV2>& answer) {
    if (!answer || !answer->New) return TryLater();
    _cdns = answer->New->Content.Cdns;
    if (_cdns.empty()) return TryLater();
    _cache.CacheCdns({_cdns});
    OnCDNsUpdated.Raise();
}

void CoordController::TryLater() {
    const auto& delays = _link.RequestDelays;
    const int pause = delays.empty() ? 30 : delays[std::min(_failures, delays.size() - 1)];
    ++_failures;
    _pause = core::InvokeAction(
        *this, [this] { RequestCoordUntilGot(); }, static_cast<float>(pause));
}

}  // namespace platform
