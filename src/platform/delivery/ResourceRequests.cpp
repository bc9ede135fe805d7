#include "platform/delivery/ResourceRequests.h"

#include "engine/base/Clock.h"
#include "engine/data/ValueText.h"
#include "engine/net/Reachability.h"
#include "platform/delivery/WharfAnalytics.h"
#include "platform/network/Download.h"

#include <algorithm>

namespace platform {

namespace {

/// Counts as one running request for as long as this object exists.
class Slot {
public:
    explicit Slot(std::shared_ptr<int> count) : _count(std::move(count)) { ++*_count; }
    ~Slot() { --*_count; }
    Slot(const Slot&) = delete;
    Slot& operator=(const Slot&) = delete;

private:
    std::shared_ptr<int> _count;
};

}  // namespace

/// One attempt to get the wanted resources.
struct ResourceRequests::Job {
    ResourceRequest Wanted;
    bool IsQuiet = false;  // one of the attempts in the background
    double Since = engine::Clock().Time;
    std::vector<std::string> MayCome = {};  // resources that failed, but may come in a later attempt
};

ResourceRequests::ResourceRequests(const ServerLink& link,
    const WharfBuild& build,
    CacheController& cache,
    CoordController& coord,
    VNetwork& network,
    int limit)
    : _link(link), _build(build), _cache(cache), _coord(coord), _network(network), _content(*this, network),
      _limit(limit) {}

void ResourceRequests::RequestResource(ResourceRequest request) {
    // A new request replaces the background attempts for the same resources.
    if (const auto retry = _retries.find(request.Ids); retry != _retries.end()) {
        retry->second.Stop();
        _retries.erase(retry);
    }
    engine::Run(*this, [this, job = std::make_shared<Job>(Job{std::move(request)})]() -> engine::Routine {
        const auto attempt = engine::Run(*this, [this, &job] { return Work(job); });
        co_await attempt;
        if (job->MayCome.empty()) co_return;
        engine::RoutineHandle& retry = _retries[job->MayCome];
        retry.Stop();
        retry = engine::Run(*this, [this, job] { return RetryQuietly(job->Wanted, job->MayCome); });
    });
}

/// Tries to get failed resources in the background: one attempt after each delay in the server's settings,
/// until no resource is left that may still come.
engine::Routine ResourceRequests::RetryQuietly(ResourceRequest wanted, std::vector<std::string> ids) {
    for (const int delay : _link.RequestDelays) {
        co_await engine::Seconds(static_cast<float>(delay));
        const auto job = std::make_shared<Job>(Job{{ids, wanted.Priority, wanted.OnRetrySuccess}, true});
        const auto attempt = engine::Run(*this, [this, &job] { return Work(job); });
        co_await attempt;
        ids = job->MayCome;
        if (ids.empty()) co_return;
    }
}

bool ResourceRequests::IsNext(const JobPtr& job) const {
    if (_coord.CDNs().empty() || (_limit > 0 && *_running >= _limit)) return false;
    return std::ranges::none_of(_waiting, [&](const JobPtr& other) {
        return other->Wanted.Priority > job->Wanted.Priority ||
               (other->Wanted.Priority == job->Wanted.Priority && other->Since < job->Since);
    });
}

engine::Routine ResourceRequests::Work(JobPtr job) {
    const ResourceRequest& wanted = job->Wanted;
    if (engine::IsOffline()) {
        GiveUp(*job, wanted.Ids, true);
        co_return;
    }
    _waiting.push_back(job);
    if (_coord.CDNs().empty()) _coord.ResetRequestCoordCooldown();
    const auto isLate = [&] {
        return _link.Timeout > 0 && engine::Clock().Time - job->Since >= _link.Timeout;
    };
    co_await engine::Until([&] { return IsNext(job) || isLate(); });
    const bool isNext = IsNext(job);
    std::erase(_waiting, job);
    if (!isNext) {
        GiveUp(*job, wanted.Ids, true);
        co_return;
    }

    const Slot slot(_running);
    const Question question{.Url = _link.Link + "content",
        .Headers = WharfHeaders(_build),
        .TimeOutSeconds = static_cast<float>(_link.Timeout),
        .RetryDelays = {},
        .Priority = wanted.Priority};
    const ResourcesRequest known = Known(wanted.Ids);
    const auto answer = co_await _content.Post(question, known);
    if (!answer) {
        OnNoContent(*job, answer.Fault());
        co_return;
    }

    std::vector<std::string> current = wanted.Ids;
    const auto newer = answer->New.value_or(ResourcesResponseModelV2());
    for (const ResourceResponseModel& file : newer.Value) {
        // The service says which files are new, but the game only takes the files that it wanted.
        if (std::erase(current, file.ResourceId) == 0) continue;
        const auto fetching = engine::Run(*this, [&] { return Fetch(job, file); });
        co_await fetching;
    }
    for (const std::string& id : current) OnCurrent(job, id, !known.Resources.at(id).empty());
}

ResourcesRequest ResourceRequests::Known(const std::vector<std::string>& ids) const {
    ResourcesRequest known;
    for (const std::string& id : ids) {
        const auto meta = _cache.GetCachedResourceMeta(id);
        known.Resources[id] = meta ? meta->ETag : "";
    }
    return known;
}

void ResourceRequests::OnNoContent(Job& job, const VNetworkRequestFailedResult& failure) {
    const bool isUnreadable = failure.Reason == VNetworkRequestFailedReason::DataProcessingError;
    if (isUnreadable) {
        const bool isEmpty = failure.DownloadHandler && failure.DownloadHandler->Body().empty();
        ReportWharfFault(isEmpty ? HandledExceptionReason::no_data : HandledExceptionReason::parse_error,
            engine::Join(job.Wanted.Ids, ", "),
            isEmpty ? "Response data is empty" : failure.Message);
    }
    // A request with too many or too long ids isn't sent. Its failure has no reason then.
    const bool isUnsent = failure.Reason == VNetworkRequestFailedReason::Undefined;
    if (isUnsent)
        ReportWharfFault(
            HandledExceptionReason::invalid_value, engine::Join(job.Wanted.Ids, ", "), failure.Message);
    constexpr int notFound = 404;  // the one HTTP status that another attempt wouldn't change
    // An unreadable answer begins no further attempts, but doesn't end those that have begun.
    const bool mayCome = isUnreadable ? job.IsQuiet : !isUnsent && failure.ResponseCode != notFound;
    GiveUp(job, job.Wanted.Ids, mayCome);
}

engine::Routine ResourceRequests::Fetch(JobPtr job, ResourceResponseModel file) {
    WantedFile wanted{
        .Crc = file.Crc,
        .TimeOutSeconds = static_cast<float>(_link.Timeout),
        .RetryDelays = {},  // none, because `RetryQuietly` makes the later attempts
        .Priority = job->Wanted.Priority,
    };
    for (const std::string& cdn : _coord.CDNs()) wanted.Urls.push_back(cdn + "/" + file.Url);
    std::optional<engine::Result<DownloadedFile, DownloadFailure>> end;
    const Download download(_network, std::move(wanted), [&](const auto& result) { end = result; });
    co_await engine::Until([&] { return end.has_value(); });

    if (*end) {
        const DownloadedFile& got = **end;
        bool hasEnded = false;  // the writing, also if it failed
        _cache.CacheResource(file.ResourceId,
            got.Body(),
            {file.Etag,
                std::max(file.ExpirationTime, 0),
                CacheController::AccessTimeNow(),
                got.Content->Crc()},
            [&](bool) { hasEnded = true; });
        co_await engine::Until([&] { return hasEnded; });
        if (job->Wanted.OnSuccess) job->Wanted.OnSuccess(file.ResourceId, got.Body());
        co_return;
    }
    const DownloadFailure& failure = end->Fault();
    const bool isOffline = failure.Reason == VNetworkRequestFailedReason::NoInternet;
    ReportWharfFault(HandledExceptionReason::download_error,
        failure.Url,
        std::string("Error on download file. ") + (isOffline ? "" : "Cdns queue count is 0. ") + "Reason: " +
            (failure.IsBadFile ? "crc mismatch" : std::string(engine::NameOf(failure.Reason))) + " ");
    // The networks may get the file a little later than the service tells of it.
    GiveUp(*job, {file.ResourceId}, true);
}

/// Called for a resource of which the service has no newer version than the cache.
void ResourceRequests::OnCurrent(const JobPtr& job, const std::string& id, bool wasCached) {
    if (!_cache.IsResourceCached(id)) {
        // If the file was there when the service was asked, its owner has deleted it since.
        if (!wasCached) ReportWharfFault(HandledExceptionReason::no_data, id, "missing resource");
        return GiveUp(*job, {id}, false);
    }
    _cache.KeepForever(id);
    if (!job->Wanted.OnSuccess) return;
    // Another request has downloaded the file since this one began.
    _cache.Read(id, [this, job, id](const std::optional<std::string>& bytes) {
        if (bytes) {
            job->Wanted.OnSuccess(id, *bytes);
        } else {
            GiveUp(*job, {id}, false);
        }
    });
}

void ResourceRequests::GiveUp(Job& job, const std::vector<std::string>& ids, bool mayCome) {
    if (mayCome) job.MayCome.insert(job.MayCome.end(), ids.begin(), ids.end());
    if (!job.Wanted.OnFailed) return;
    for (const std::string& id : ids) job.Wanted.OnFailed(id);
}

}  // namespace platform
