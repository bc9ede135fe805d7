#pragma once

#include "core/container/Service.h"
#include "engine/run/Routine.h"
#include "platform/config/IConfigController.h"
#include "platform/native/IQuellAppController.h"
#include "platform/network/VNetworkPing.h"
#include "platform/network/VNetworkRequestModel.h"

#include <cstdint>
#include <memory>
#include <set>
#include <string>
#include <utility>
#include <vector>

namespace platform {

/// The queue for requests to the makers' servers. A limited number of requests runs at once, the others wait
/// in the order of their priorities. A request that fails for a temporary reason is tried again after a
/// pause. Each request ends with one call of OnSuccess or OnFailed, unless it is cancelled. Callbacks may use
/// the queue, and may be called before Get and the others return.
class VNetwork final : public core::Service<IQuellAppController, IConfigController> {
public:
    using RequestId = std::uint64_t;  // at least 1; 0 before the queue is initialised, when nothing is sent

    /// With `ping`, requests that check the network also wait until a host outside the player's own network
    /// answers.
    explicit VNetwork(int concurrentRequestsLimit = 7, std::unique_ptr<VNetworkPing> ping = {});
    ~VNetwork() override;

    RequestId Get(VNetworkRequestModel model) { return Add(engine::HttpMethod::Get, std::move(model)); }
    RequestId Head(VNetworkRequestModel model) { return Add(engine::HttpMethod::Head, std::move(model)); }
    RequestId Post(VNetworkRequestModel model) { return Add(engine::HttpMethod::Post, std::move(model)); }
    RequestId Put(VNetworkRequestModel model) { return Add(engine::HttpMethod::Put, std::move(model)); }
    RequestId Delete(VNetworkRequestModel model) { return Add(engine::HttpMethod::Delete, std::move(model)); }
    RequestId Add(engine::HttpMethod method, VNetworkRequestModel model);
    /// Cancels the request: none of its callbacks is called any more.
    void Abort(RequestId id);
    /// Makes the present attempt of a request the last one, or else the next attempt. A request in a pause
    /// goes on at once.
    void ForceRunLastAttempt(RequestId id);
    /// Ends the pause of a request. The request may then use all its attempts again.
    void TryAgain(RequestId id);
    /// Whether a request has failed and waits for its next attempt.
    bool IsPaused(RequestId id) const;

    int RequestsInProcessNow() const;  // includes requests that wait for the ping
    /// Whether a new request would be sent at once.
    bool IsCanAddNewRequest() const { return RequestsInProcessNow() < _limit; }
    /// How much of a request's body is sent, and how much of the answer's body is there, from 0 to 1. 0 while
    /// the request isn't running.
    float UploadProgress(RequestId id) const;
    float DownloadProgress(RequestId id) const;

private:
    struct Request;
    using RequestPtr = std::shared_ptr<Request>;

    void Start(IQuellAppController& app, IConfigController& config) override;

    void TryExecute(Request& request);
    void OnPing(RequestId id, bool isConnected);
    void Execute(Request& request);
    void StartWaiting();
    void Conclude(Request& request);

    void Succeed(Request& request);
    void Fail(Request& request, VNetworkRequestFailedReason reason, std::string message, bool canTryRetry);
    void Remove(const Request& request);
    RequestPtr Find(RequestId id) const;

    int _limit;
    std::unique_ptr<VNetworkPing> _ping;
    IQuellAppController* _app = nullptr;
    std::vector<RequestPtr> _requests;
    RequestId _created = 0;
    std::uint64_t _waitOrder = 0;
    unsigned _settings = 0;
    std::set<std::string> _failing;  // the addresses whose failure has been logged
};

}  // namespace platform
