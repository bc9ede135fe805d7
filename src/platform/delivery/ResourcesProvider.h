#pragma once

#include "core/container/Service.h"
#include "platform/delivery/ResourceRequests.h"

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace platform {

/// Several resources that are downloaded together.
class WharfRequest final {
public:
    explicit WharfRequest(std::uint64_t id) : Id(id) {}

    const std::uint64_t Id;  // requests are counted from 1
    bool IsFinished = false;
    engine::Event<> Finished;
    // Raised for each file that arrives: true if the file is in the cache now.
    engine::Event<bool> CachedStateChanged;
};

/// Callbacks for several resources. `OnSuccess` gets all that have arrived, each time another one arrives.
/// `OnFailed` gets the failed ones at the end.
template <class V>
struct WharfCallbacks {
    using Found = std::map<std::string, V>;
    std::function<void(const Found&)> OnSuccess;
    std::function<void(const std::vector<std::string>&)> OnFailed;
    std::function<void(const Found&)> OnRetrySuccess;
};

/// Files that the makers can replace without a new version of the game: levels, fonts, texts. Each has an id.
/// A cached file is returned at once. Then it is checked for a newer version, which is used from the next
/// time on. Callbacks come on the main thread; guard them with `engine::Guard`.
class ResourcesProvider final : public core::Service<VNetwork> {
public:
    using PathCallback = std::function<void(const engine::Path&)>;
    using BytesCallback = std::function<void(const std::string&)>;

    /// `requestsQueueSize` is the number of requests that may run at once; 0 means no limit.
    explicit ResourcesProvider(ServerLink link, WharfBuild build = {}, int requestsQueueSize = 4);

    bool IsResourceCached(const std::string& resourceId) const { return _cache.IsResourceCached(resourceId); }
    /// The path of a cached file. None if the resource isn't cached; then it is downloaded for the next time.
    std::optional<engine::Path> GetResourcePath(const std::string& resourceId);
    /// Gets the file, from the cache or by a download. After a failure further attempts follow, and
    /// `onRetrySuccess` is called when one succeeds. Larger priorities come first.
    void GetResourcePathAsync(const std::string& resourceId,
        PathCallback onSuccess,
        std::function<void()> onFailed,
        PathCallback onRetrySuccess = {},
        int priority = 0);
    /// Gets the content of a file instead of its path. A damaged file is downloaded again.
    void GetResourceAsBytesArray(const std::string& resourceId,
        BytesCallback onSuccess,
        std::function<void()> onFailed,
        BytesCallback onRetrySuccess = {},
        int priority = 0);
    /// Gets several resources with a single question to the service.
    std::shared_ptr<WharfRequest> GetResourcesPathsAsync(
        std::vector<std::string> resourceIds, WharfCallbacks<engine::Path> callbacks, int priority = 0);
    std::shared_ptr<WharfRequest> GetResourcesAsBytesArrays(
        std::vector<std::string> resourceIds, WharfCallbacks<std::string> callbacks, int priority = 0);
    /// Deletes a cached file. The next request downloads it again.
    void InvalidateResource(const std::string& resourceId) { _cache.ClearCachedResource(resourceId); }

private:
    void Start(VNetwork& network) override;
    void Request(ResourceRequest request);
    void ScheduleUpdate(const std::string& resourceId);
    template <class V>
    struct Gathering;
    template <class V>
    void Answer(const std::shared_ptr<Gathering<V>>& gathering);
    template <class V>
    void Fetch(const std::shared_ptr<Gathering<V>>& gathering);

    ServerLink _link;
    WharfBuild _build;
    int _queueSize;
    CacheController _cache;
    std::unique_ptr<CoordController> _coord;
    std::unique_ptr<ResourceRequests> _requests;
    std::vector<ResourceRequest> _early;  // requests from before the network queue existed
    std::set<std::string> _toUpdate;
    std::uint64_t _handles = 0;
};

}  // namespace platform
