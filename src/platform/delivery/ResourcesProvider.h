#pragma once

#include "core/container/VInitializeBase.h"
#include "platform/delivery/ResourceRequests.h"

#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>

namespace platform {

/// Files that the makers can replace without a new version of the game: levels, fonts, texts. Each has an id.
/// A cached one is there at once and is then checked for a newer version, which counts from the next time on.
/// Callbacks come on the main thread; guard them with engine::Guard.
class ResourcesProvider final : public core::VInitializeBase {
public:
    using Dependencies = core::DependsOn<VNetwork>;
    using PathCallback = std::function<void(const engine::Path&)>;
    using BytesCallback = std::function<void(const std::string&)>;

    explicit ResourcesProvider(ServerLink link, int requestsQueueSize = 4);

    bool IsResourceCached(const std::string& resourceId) const { return _cache.IsResourceCached(resourceId); }
    /// None when it isn't cached; then it is downloaded for the next time.
    std::optional<engine::Path> GetResourcePath(const std::string& resourceId);
    /// The file, cached or downloaded. After a failure it is tried again, and `onRetrySuccess` tells when it
    /// has arrived. Larger priorities come first.
    void GetResourcePathAsync(const std::string& resourceId,
        PathCallback onSuccess,
        std::function<void()> onFailed,
        PathCallback onRetrySuccess = {},
        int priority = 0);
    /// The same for the content. A damaged file is downloaded again.
    void GetResourceAsBytesArray(const std::string& resourceId,
        BytesCallback onSuccess,
        std::function<void()> onFailed,
        BytesCallback onRetrySuccess = {},
        int priority = 0);
    /// Each is downloaded again when somebody asks for it.
    void RemoveAll() { _cache.ClearAll(); }
    void InvalidateResource(const std::string& resourceId) { _cache.ClearCachedResource(resourceId); }

private:
    void OnInitialize() override;
    void Request(ResourceRequest request);
    void ScheduleUpdate(const std::string& resourceId);

    ServerLink _link;
    int _queueSize;
    CacheController _cache;
    std::unique_ptr<CoordController> _coord;
    std::unique_ptr<ResourceRequests> _requests;
    std::vector<ResourceRequest> _early;  // from before there was a network queue
    std::set<std::string> _toUpdate;
};

}  // namespace platform
