#include "platform/delivery/ResourcesProvider.h"

#include "core/runtime/Delays.h"

#include <algorithm>
#include <utility>

namespace platform {

ResourcesProvider::ResourcesProvider(ServerLink link, WharfBuild build, int requestsQueueSize)
    : _link(std::move(link)), _build(std::move(build)), _queueSize(requestsQueueSize) {}

void ResourcesProvider::Start(VNetwork& network) {
    _coord = std::make_unique<CoordController>(_link, _cache, network);
    _requests = std::make_unique<ResourceRequests>(_link, _build, _cache, *_coord, network, _queueSize);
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

/// A single resource is requested as a group of one.
template <class V>
static WharfCallbacks<V> ForOne(std::function<void(const V&)> onSuccess,
    std::function<void()> onFailed,
    std::function<void(const V&)> onRetrySuccess) {
    const auto tell = [](std::function<void(const V&)> callback) {
        return [callback = std::move(callback)](const typename WharfCallbacks<V>::Found& found) {
            if (callback) callback(found.begin()->second);
        };
    };
    const auto tellFailure = [onFailed = std::move(onFailed)](const std::vector<std::string>&) {
        if (onFailed) onFailed();
    };
    return {tell(std::move(onSuccess)), tellFailure, tell(std::move(onRetrySuccess))};
}

void ResourcesProvider::GetResourcePathAsync(const std::string& resourceId,
    PathCallback onSuccess,
    std::function<void()> onFailed,
    PathCallback onRetrySuccess,
    int priority) {
    GetResourcesPathsAsync(
        {resourceId}, ForOne(std::move(onSuccess), std::move(onFailed), std::move(onRetrySuccess)), priority);
}

void ResourcesProvider::GetResourceAsBytesArray(const std::string& resourceId,
    BytesCallback onSuccess,
    std::function<void()> onFailed,
    BytesCallback onRetrySuccess,
    int priority) {
    GetResourcesAsBytesArrays(
        {resourceId}, ForOne(std::move(onSuccess), std::move(onFailed), std::move(onRetrySuccess)), priority);
}

// ---- Several resources at once

template <class V>
struct ResourcesProvider::Gathering {
    std::shared_ptr<WharfRequest> Handle;
    std::vector<std::string> Ids;
    WharfCallbacks<V> Callbacks;
    int Priority = 0;
    std::function<std::optional<V>(const std::string& id, const std::string& bytes)> Take;
    typename WharfCallbacks<V>::Found Found = {};
    std::vector<std::string> Failed = {};
    std::size_t Open = 0;
};

/// Answers a request with the resources in the cache. If some are missing, downloads them.
template <class V>
void ResourcesProvider::Answer(const std::shared_ptr<Gathering<V>>& gathering) {
    const bool isWhole = gathering->Found.size() == gathering->Ids.size();
    if (isWhole) {
        gathering->Handle->IsFinished = true;
        gathering->Handle->Finished.Raise();
    }
    const auto& onSuccess = gathering->Callbacks.OnSuccess;
    if (onSuccess && (isWhole || !gathering->Found.empty())) onSuccess(gathering->Found);
    if (!isWhole) return Fetch(gathering);
    for (const std::string& id : gathering->Ids) {
        // The caller may have found a file useless, deleted it and requested it again.
        if (_cache.IsResourceCached(id)) ScheduleUpdate(id);
    }
}

template <class V>
void ResourcesProvider::Fetch(const std::shared_ptr<Gathering<V>>& gathering) {
    gathering->Open = gathering->Ids.size();
    const auto close = [gathering] {
        if (--gathering->Open > 0) return;
        gathering->Handle->IsFinished = true;
        gathering->Handle->Finished.Raise();
        const auto& onFailed = gathering->Callbacks.OnFailed;
        if (onFailed && !gathering->Failed.empty()) onFailed(gathering->Failed);
    };
    const auto fail = [gathering, close](const std::string& id) {
        gathering->Failed.push_back(id);
        close();
    };
    const auto succeed = [this, gathering, close, fail](const std::string& id, const std::string& bytes) {
        gathering->Handle->CachedStateChanged.Raise(_cache.IsResourceCached(id));
        auto value = gathering->Take(id, bytes);
        if (!value) return fail(id);
        const bool isNew = gathering->Found.try_emplace(id, std::move(*value)).second;
        if (isNew && gathering->Callbacks.OnSuccess) gathering->Callbacks.OnSuccess(gathering->Found);
        close();
    };
    const auto succeedLate = [gathering](const std::string& id, const std::string& bytes) {
        const auto value = gathering->Take(id, bytes);
        const auto& onRetrySuccess = gathering->Callbacks.OnRetrySuccess;
        if (value && onRetrySuccess) onRetrySuccess({{id, *value}});
    };
    Request({gathering->Ids, gathering->Priority, succeed, fail, succeedLate});
}

namespace {

std::vector<std::string> WithoutTwins(const std::vector<std::string>& ids) {
    std::vector<std::string> once;
    for (const std::string& id : ids) {
        if (std::ranges::find(once, id) == once.end()) once.push_back(id);
    }
    return once;
}

}  // namespace

std::shared_ptr<WharfRequest> ResourcesProvider::GetResourcesPathsAsync(
    std::vector<std::string> resourceIds, WharfCallbacks<engine::Path> callbacks, int priority) {
    const auto handle = std::make_shared<WharfRequest>(++_handles);
    const auto gathering = std::make_shared<Gathering<engine::Path>>(Gathering<engine::Path>{handle,
        WithoutTwins(resourceIds),
        std::move(callbacks),
        priority,
        [this](const std::string& id, const std::string&) { return _cache.FindPath(id); }});
    for (const std::string& id : gathering->Ids) {
        if (const auto path = _cache.FindPath(id)) gathering->Found[id] = *path;
    }
    Answer(gathering);
    return handle;
}

std::shared_ptr<WharfRequest> ResourcesProvider::GetResourcesAsBytesArrays(
    std::vector<std::string> resourceIds, WharfCallbacks<std::string> callbacks, int priority) {
    const auto handle = std::make_shared<WharfRequest>(++_handles);
    const auto gathering = std::make_shared<Gathering<std::string>>(Gathering<std::string>{handle,
        WithoutTwins(resourceIds),
        std::move(callbacks),
        priority,
        [](const std::string&, const std::string& bytes) { return std::optional(bytes); }});
    const auto open = std::make_shared<std::size_t>(gathering->Ids.size());
    for (const std::string& id : gathering->Ids) {
        _cache.Read(id, [this, gathering, open, id](const std::optional<std::string>& bytes) {
            if (bytes) gathering->Found[id] = *bytes;
            if (--*open == 0) Answer(gathering);
        });
    }
    if (gathering->Ids.empty()) Answer(gathering);
    return handle;
}

/// Asks for newer versions of cached files. One request checks all files that are used at about the same
/// time.
void ResourcesProvider::ScheduleUpdate(const std::string& resourceId) {
    const bool isScheduled = !_toUpdate.empty();
    _toUpdate.insert(resourceId);
    if (isScheduled) return;
    constexpr float collecting = 0.1f;  // seconds to collect files that are checked by one request
    core::InvokeAction(
        *this,
        [this] {
            const auto ids = std::exchange(_toUpdate, {});
            Request({{ids.begin(), ids.end()}});
        },
        collecting);
}

}  // namespace platform
