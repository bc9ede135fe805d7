#pragma once

#include "engine/base/Result.h"
#include "engine/run/Routine.h"
#include "platform/delivery/CoordController.h"
#include "platform/delivery/WharfHeaders.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace platform {

/// Resources that the game needs, or that should be checked for a newer version (then there are no
/// callbacks).
struct ResourceRequest {
    std::vector<std::string> Ids;
    int Priority = 0;
    // Called once for each id, when its file is written or has failed.
    std::function<void(const std::string& id, const std::string& bytes)> OnSuccess;
    std::function<void(const std::string& id)> OnFailed;
    /// Called when a failed resource has arrived after all.
    std::function<void(const std::string& id, const std::string& bytes)> OnRetrySuccess;
};

/// Asks the service which of the wanted files are new, and downloads these from the content networks into the
/// cache. If that fails, further attempts follow in the background.
class ResourceRequests final : public engine::Tracked {
public:
    ResourceRequests(const ServerLink& link,
        const WharfBuild& build,
        CacheController& cache,
        CoordController& coord,
        VNetwork& network,
        int limit);

    void RequestResource(ResourceRequest request);

private:
    struct Job;
    using JobPtr = std::shared_ptr<Job>;

    engine::Routine Work(JobPtr job);
    engine::Routine RetryQuietly(ResourceRequest wanted, std::vector<std::string> ids);
    engine::Routine Fetch(JobPtr job, ResourceResponseModel file);
    void OnCurrent(const JobPtr& job, const std::string& id, bool wasCached);
    bool IsNext(const JobPtr& job) const;
    ResourcesRequest Known(const std::vector<std::string>& ids) const;
    void OnNoContent(Job& job, const VNetworkRequestFailedResult& failure);
    void GiveUp(Job& job, const std::vector<std::string>& ids, bool mayCome);

    const ServerLink& _link;
    const WharfBuild& _build;
    CacheController& _cache;
    CoordController& _coord;
    VNetwork& _network;
    Ask<ResourcesResponseModelV2> _content;
    int _limit;
    std::vector<JobPtr> _waiting;  // requests in the order in which they were made
    std::shared_ptr<int> _running = std::make_shared<int>(0);
    // Background attempts, by the ids of their resources.
    std::map<std::vector<std::string>, engine::RoutineHandle> _retries;
};

}  // namespace platform
