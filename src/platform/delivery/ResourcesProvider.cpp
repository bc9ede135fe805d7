#include "platform/delivery/ResourcesProvider.h"

#include "core/container/ProjectContext.h"
#include "core/runtime/Delays.h"

#include <utility>

namespace platform {

ResourcesProvider::ResourcesProvider(ServerLink link, int requestsQueueSize)
    : _link(std::move(link)), _queueSize(requestsQueueSize) {}

void ResourcesProvider::OnInitialize() {
    auto& network = *core::ProjectContext::GetInstance<VNetwork>();
    _coord = std::make_unique<CoordController>(_link, _cache, network);
    _requests = std::make_unique<ResourceRequests>(_link, _cache, *_coord, network, _queueSize);
    for (ResourceRequest& request : std::exchange(_early, {})) Request(std::move(request));
    SetInitialized();
}

void ResourcesProvider::Request(ResourceRequest request) {
    if (_requests) return _requests->RequestResource(std::move(request));
    _early.push_back(std::move(request));
}

std::optional<engine::Path> ResourcesProvider::GetResourcePath(const std::string& resourceId) {
    auto path = _cache.FindPath(resourceId);
    if (path) {
        ScheduleUpdate(resourceId);
    } else {
        Request({{resourceId}});
    }
    return path;
}

void ResourcesProvider::GetResourcePathAsync(const std::string& resourceId,
    PathCallback onSuccess,
    std::function<void()> onFailed,
    PathCallback onRetrySuccess,
    int priority) {
    if (const auto path = _cache.FindPath(resourceId)) {
        ScheduleUpdate(resourceId);
        return onSuccess(*path);
    }
    // It was downloaded, but there may have been no room to keep it.
    const auto deliver = [this, onFailed](PathCallback callback) {
        return [this, onFailed, callback = std::move(callback)](const std::string& id, const std::string&) {
            const auto path = _cache.FindPath(id);
            if (path && callback) callback(*path);
            if (!path && onFailed) onFailed();
        };
    };
    Request({{resourceId},
        priority,
        deliver(std::move(onSuccess)),
        [onFailed](const std::string&) {
            if (onFailed) onFailed();
        },
        deliver(std::move(onRetrySuccess))});
}

void ResourcesProvider::GetResourceAsBytesArray(const std::string& resourceId,
    BytesCallback onSuccess,
    std::function<void()> onFailed,
    BytesCallback onRetrySuccess,
    int priority) {
    const auto deliver = [](BytesCallback callback) {
        return [callback = std::move(callback)](const std::string&, const std::string& bytes) {
            if (callback) callback(bytes);
        };
    };
    ResourceRequest request{{resourceId},
        priority,
        deliver(onSuccess),
        [onFailed](const std::string&) {
            if (onFailed) onFailed();
        },
        deliver(std::move(onRetrySuccess))};
    _cache.Read(resourceId, [this, onSuccess, request](const std::optional<std::string>& bytes) {
        if (!bytes) return Request(request);
        ScheduleUpdate(request.Ids.front());
        if (onSuccess) onSuccess(*bytes);
    });
}

/// Files that are used in the same moment are checked by one request.
void ResourcesProvider::ScheduleUpdate(const std::string& resourceId) {
    const bool isScheduled = !_toUpdate.empty();
    _toUpdate.insert(resourceId);
    if (isScheduled) return;
    constexpr float collecting = 0.1f;  // seconds
    core::InvokeAction(
        *this,
        [this] {
            const auto ids = std::exchange(_toUpdate, {});
            Request({{ids.begin(), ids.end()}});
        },
        collecting);
}

}  // namespace platform
