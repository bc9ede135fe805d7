#include "platform/delivery/ResourceRequests.h"

#include "core/data/Crc32Algorithm.h"
#include "core/serializer/Records.h"
#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "engine/net/Reachability.h"
#include "platform/delivery/WharfAnalytics.h"
#include "platform/delivery/WharfHeaders.h"

#include <algorithm>

namespace platform {

namespace {

/// The service has spoken: asking again would change nothing.
bool IsFinal(int responseCode) {
    return responseCode == 200 || responseCode == 304 || responseCode == 404;
}

std::string Joined(const std::vector<std::string>& ids) {
    std::string text;
    for (const std::string& id : ids) text += (text.empty() ? "" : ", ") + id;
    return text;
}

/// Counts as long as it lives.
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

struct ResourceRequests::Job {
    ResourceRequest Wanted;
    bool IsRetry = false;
    double Since = 0;
    std::vector<std::string> ToRetry;
};

struct ResourceRequests::Answer {
    bool IsOver = false;
    bool IsGood = false;
    int Code = 0;
    std::string Body;
    VNetworkRequestFailedReason Reason = VNetworkRequestFailedReason::Undefined;

    /// Lets the request write its end into this answer, which outlives whoever waits for it.
    static std::shared_ptr<Answer> Of(VNetworkRequestModel& model) {
        const auto answer = std::make_shared<Answer>();
        model.OnSuccess = [answer](const VNetworkRequestSucceedResult& result) {
            *answer = {true, true, result.ResponseCode, result.Body()};
        };
        model.OnFailed = [answer](const VNetworkRequestFailedResult& result) {
            *answer = {true, false, result.ResponseCode, {}, result.Reason};
        };
        return answer;
    }
};

ResourceRequests::ResourceRequests(
    const ServerLink& link, CacheController& cache, CoordController& coord, VNetwork& network, int limit)
    : _link(link), _cache(cache), _coord(coord), _network(network), _limit(limit) {}

void ResourceRequests::RequestResource(ResourceRequest request) {
    // Whoever asks again doesn't wait for the next quiet attempt.
    if (const auto retry = _retries.find(request.Ids); retry != _retries.end()) {
        retry->second.Stop();
        _retries.erase(retry);
    }
    Start(std::move(request), false);
}

void ResourceRequests::Start(ResourceRequest request, bool isRetry) {
    const auto job = std::make_shared<Job>(Job{std::move(request), isRetry, engine::Clock().Time});
    if (engine::Reachability() == engine::Reach::None) return GiveUp(job, job->Wanted.Ids, true);
    _waiting.push_back(job);
    if (_coord.CDNs().empty()) _coord.ResetRequestCoordCooldown();
    engine::Run(*this, [this, job] { return Work(job); });
}

bool ResourceRequests::IsNext(const JobPtr& job) const {
    if (_coord.CDNs().empty() || *_running >= _limit) return false;
    return std::none_of(_waiting.begin(), _waiting.end(), [&](const JobPtr& other) {
        return other->Wanted.Priority > job->Wanted.Priority ||
               (other->Wanted.Priority == job->Wanted.Priority && other->Since < job->Since);
    });
}

engine::Routine ResourceRequests::Work(JobPtr job) {
    const ResourceRequest& wanted = job->Wanted;
    const auto isLate = [&] {
        return _link.Timeout > 0 && engine::Clock().Time - job->Since >= _link.Timeout;
    };
    co_await engine::Until([&] { return IsNext(job) || isLate(); });
    const bool isNext = IsNext(job);
    std::erase(_waiting, job);
    if (!isNext) {
        GiveUp(job, wanted.Ids, true);
        co_return;
    }

    const Slot slot(_running);
    const auto answer = AskForContent(wanted);
    co_await engine::Until([&] { return answer->IsOver; });
    if (!answer->IsGood) {
        GiveUp(job, wanted.Ids, !IsFinal(answer->Code));
        co_return;
    }
    const auto newer = ReadFiles(*answer);
    if (!newer) {
        ReportWharfFault(answer->Body.empty() ? WharfFault::no_data : WharfFault::parse_error,
            Joined(wanted.Ids),
            newer.Fault());
        GiveUp(job, wanted.Ids, false);
        co_return;
    }

    std::vector<std::string> current = wanted.Ids;
    for (const ResourceResponseModel& file : *newer) {
        // The service decides what is new, not what the game gets.
        if (std::erase(current, file.ResourceId) == 0) continue;
        const auto fetching = engine::Run(*this, [&] { return Fetch(job, file); });
        co_await fetching;
    }
    for (const std::string& id : current) OnCurrent(job, id);
    if (!job->ToRetry.empty() && !job->IsRetry) {
        ResourceRequest again = wanted;
        again.Ids = job->ToRetry;
        RetryLater(std::move(again));
    }
}

/// Tries one content network after another.
engine::Routine ResourceRequests::Fetch(JobPtr job, ResourceResponseModel file) {
    std::string url;
    std::string reason = "no content network";
    bool canRetry = true;
    const std::vector<std::string> cdns = _coord.CDNs();
    for (const std::string& cdn : cdns) {
        url = cdn + "/" + file.Url;
        const auto answer = Download(url, job->Wanted.Priority);
        co_await engine::Until([&] { return answer->IsOver; });
        const std::uint32_t crc = core::Crc32Algorithm::Compute(answer->Body);
        if (answer->IsGood && (file.Crc == 0 || file.Crc == crc)) {
            const auto isWritten = std::make_shared<bool>(false);
            _cache.CacheResource(file.ResourceId,
                answer->Body,
                {file.Etag, std::max(file.ExpirationTime, 0), CacheController::AccessTimeNow(), crc},
                [isWritten](bool) { *isWritten = true; });
            co_await engine::Until([&] { return *isWritten; });
            if (job->Wanted.OnSuccess) job->Wanted.OnSuccess(file.ResourceId, answer->Body);
            co_return;
        }
        reason = answer->IsGood ? "crc mismatch" : engine::NameOf(answer->Reason);
        canRetry = answer->IsGood || !IsFinal(answer->Code);
        if (answer->Reason == VNetworkRequestFailedReason::NoInternet) break;
    }
    ReportWharfFault(WharfFault::download_error,
        url,
        "Error on download file. Cdns queue count is 0. Reason: " + reason + " ");
    if (canRetry) job->ToRetry.push_back(file.ResourceId);
    GiveUp(job, {file.ResourceId}, false);
}

/// The service has no newer version than the game's.
void ResourceRequests::OnCurrent(const JobPtr& job, const std::string& id) {
    if (!_cache.IsResourceCached(id)) {
        ReportWharfFault(WharfFault::no_data, id, "missing resource");
        return GiveUp(job, {id}, false);
    }
    _cache.KeepForever(id);
    if (!job->Wanted.OnSuccess) return;
    // Another request has fetched it since this one was made.
    _cache.Read(id, [this, job, id](const std::optional<std::string>& bytes) {
        bytes ? job->Wanted.OnSuccess(id, *bytes) : GiveUp(job, {id}, false);
    });
}

engine::Result<std::vector<ResourceResponseModel>> ResourceRequests::ReadFiles(const Answer& answer) {
    constexpr int notModified = 304;
    if (answer.Code == notModified) return std::vector<ResourceResponseModel>();
    if (answer.Body.empty()) return engine::Fail("Response data is empty");
    auto files = core::ReadRecord<ResourcesResponseModelV2>(answer.Body);
    if (!files) return files.Fault().Reason;
    return std::move(files->Value);
}

std::shared_ptr<ResourceRequests::Answer> ResourceRequests::AskForContent(const ResourceRequest& request) {
    ResourcesRequest known;
    for (const std::string& id : request.Ids) {
        const auto meta = _cache.GetCachedResourceMeta(id);
        known.Resources[id] = meta ? meta->ETag : "";
    }
    auto body = core::WriteRecord(known);
    if (!body) {  // more ids, or longer ones, than a request can hold
        ReportWharfFault(WharfFault::invalid_value, Joined(request.Ids), body.Fault());
        return std::make_shared<Answer>(Answer{true, false, 404});
    }
    VNetworkRequestModel model{
        .Url = _link.Link + "content",
        .Priority = request.Priority,
        .Headers = WharfHeaders(),
        .Data = std::move(*body),
        .TimeOutSeconds = static_cast<float>(_link.Timeout),
        .InternetCheck = false,
    };
    const auto answer = Answer::Of(model);
    _network.Post(std::move(model));
    return answer;
}

std::shared_ptr<ResourceRequests::Answer> ResourceRequests::Download(const std::string& url, int priority) {
    VNetworkRequestModel model{
        .Url = url,
        .Priority = priority,
        .TimeOutSeconds = static_cast<float>(_link.Timeout),
        .InternetCheck = false,
    };
    const auto answer = Answer::Of(model);
    _network.Get(std::move(model));
    return answer;
}

void ResourceRequests::GiveUp(const JobPtr& job, const std::vector<std::string>& ids, bool canRetry) {
    const ResourceRequest& wanted = job->Wanted;
    if (canRetry && !job->IsRetry) RetryLater(wanted);
    if (!wanted.OnFailed) return;
    for (const std::string& id : ids) wanted.OnFailed(id);
}

/// One quiet attempt after each of the link's delays, until one brings everything.
void ResourceRequests::RetryLater(ResourceRequest request) {
    const std::vector<std::string> key = request.Ids;
    _retries[key].Stop();
    _retries[key] = engine::Run(*this, [this, request = std::move(request)]() -> engine::Routine {
        const auto missing = std::make_shared<std::vector<std::string>>(request.Ids);
        for (const int delay : _link.RequestDelays) {
            co_await engine::Seconds(static_cast<float>(delay));
            const auto open = std::make_shared<std::size_t>(missing->size());
            ResourceRequest again{*missing, request.Priority};
            again.OnSuccess = [request, missing, open](const std::string& id, const std::string& bytes) {
                --*open;
                std::erase(*missing, id);
                if (request.OnRetrySuccess) request.OnRetrySuccess(id, bytes);
            };
            again.OnFailed = [open](const std::string&) { --*open; };
            Start(std::move(again), true);
            co_await engine::Until([&] { return *open == 0; });
            if (missing->empty()) co_return;
        }
    });
}

}  // namespace platform
