#include "platform/network/VNetwork.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/net/Reachability.h"
#include "engine/run/Routine.h"
#include "engine/tween/Tween.h"
#include "platform/analytics/QuellMoorAnalytics.h"
#include "platform/network/VNetworkHeaders.h"

#include <algorithm>
#include <utility>

namespace platform {

namespace {

using Reason = VNetworkRequestFailedReason;

// Flags of the remote value "vnetwork_settings". They say what to do if the body of an answer couldn't be
// processed.
constexpr unsigned RetryOnDataError = 1;
constexpr unsigned ReportDataError = 2;

bool MayPassByItself(int status) {
    return status == 0 || status == 408 || (status >= 500 && status <= 599);
}

template <class Callback, class Result>
void Call(const Callback& callback, const Result& result) {
    if (callback) engine::Guarded("answer of a request", [&] { callback(result); });
}

}  // namespace

struct VNetwork::Request {
    enum class Place { Waiting, Pause, Pending, Running, Gone };  // pending: the ping has no answer yet

    RequestId Id = 0;
    engine::HttpMethod Method = engine::HttpMethod::Get;
    VNetworkRequestModel Model;
    Place Now = Place::Gone;
    std::uint64_t WaitOrder = 0;
    int Attempt = 0;
    bool IsLastAttempt = false;  // true: no further attempt, even if the model allows more
    engine::Tween Pause;
    double BeganAt = 0, NewsAt = 0;  // when the attempt began, and when its last new bytes came
    std::uint64_t Arrived = 0;       // number of bytes at the last check
    std::unique_ptr<engine::HttpRequest> Http;
    engine::RoutineHandle Watch;  // runs until the attempt is over

    struct Lateness {
        Reason Limit;
        const char* Message;
    };
    bool IsOver();
    std::optional<Lateness> Late() const;  // none: the attempt may go on
    bool HasTries() const { return !IsLastAttempt && Attempt <= static_cast<int>(Model.RetryDelays.size()); }
};

bool VNetwork::Request::IsOver() {
    if (std::exchange(Arrived, Http->DownloadedBytes()) != Http->DownloadedBytes())
        NewsAt = engine::Clock().Time;
    return Http->Done() || Late();
}

std::optional<VNetwork::Request::Lateness> VNetwork::Request::Late() const {
    const double now = engine::Clock().Time;
    const bool isForFirstByte = Arrived == 0 && Model.FirstByteDownloadedTimeOutSeconds > 0;
    const float silence =
        isForFirstByte ? Model.FirstByteDownloadedTimeOutSeconds : Model.DownloadedBytesChangedTimeOutSeconds;
    if (silence > 0 && now - NewsAt > static_cast<double>(silence)) {
        if (isForFirstByte) return Lateness{Reason::ServerTimedOut, "Server connection timeout"};
        return Lateness{Reason::ClientTimedOut, "Client connection timeout"};
    }
    constexpr float longestSilence = 60;  // seconds; a dead connection must not keep its place for ever
    const float limit = Model.TimeOutSeconds > 0 ? Model.TimeOutSeconds : std::max(silence, longestSilence);
    // On a slow line a large file takes longer than its limit, and a new attempt would begin it anew.
    const bool mayTakeItsTime = Model.File || Model.TimeOutSeconds <= 0;
    if (now - (mayTakeItsTime ? NewsAt : BeganAt) <= static_cast<double>(limit)) return std::nullopt;
    return Lateness{Reason::TimeOut, "timeout"};
}

VNetwork::VNetwork(int concurrentRequestsLimit, std::unique_ptr<VNetworkPing> ping)
    : _limit(concurrentRequestsLimit), _ping(std::move(ping)) {}

VNetwork::~VNetwork() = default;

void VNetwork::Start(IQuellAppController& app, IConfigController& config) {
    _app = &app;
    _settings = RetryOnDataError | ReportDataError;
    const auto readSettings = [this, &config] {
        _settings = config.GetConfigValue("vnetwork_settings", _settings);
    };
    readSettings();
    config.ConfigUpdated.Add(*this, readSettings);
    SetInitialized();
}

VNetwork::RequestId VNetwork::Add(engine::HttpMethod method, VNetworkRequestModel model) {
    if (!IsInitialized()) return 0;
    const auto request = std::make_shared<Request>();
    request->Id = ++_created;
    request->Method = method;
    request->Model = std::move(model);
    _requests.push_back(request);
    TryExecute(*request);
    return request->Id;
}

VNetwork::RequestPtr VNetwork::Find(RequestId id) const {
    const auto at = std::ranges::find_if(_requests, [id](const auto& r) { return r->Id == id; });
    return at == _requests.end() ? nullptr : *at;
}

int VNetwork::RequestsInProcessNow() const {
    return static_cast<int>(std::ranges::count_if(_requests, [](const RequestPtr& request) {
        return request->Now == Request::Place::Running || request->Now == Request::Place::Pending;
    }));
}

float VNetwork::UploadProgress(RequestId id) const {
    const RequestPtr request = Find(id);
    return request && request->Http ? request->Http->UploadProgress() : 0;
}

float VNetwork::DownloadProgress(RequestId id) const {
    const RequestPtr request = Find(id);
    return request && request->Http ? request->Http->DownloadProgress() : 0;
}

void VNetwork::Abort(RequestId id) {
    const RequestPtr request = Find(id);
    if (!request) return;
    Remove(*request);
    StartWaiting();
}

void VNetwork::ForceRunLastAttempt(RequestId id) {
    const RequestPtr request = Find(id);
    if (!request) return;
    request->IsLastAttempt = true;
    if (request->Now == Request::Place::Pause) TryExecute(*request);
}

void VNetwork::TryAgain(RequestId id) {
    if (!IsPaused(id)) return;
    const RequestPtr request = Find(id);
    request->Attempt = 0;
    TryExecute(*request);
}

bool VNetwork::IsPaused(RequestId id) const {
    const RequestPtr request = Find(id);
    return request && request->Now == Request::Place::Pause;
}

void VNetwork::TryExecute(Request& request) {
    engine::Kill(request.Pause);
    if (!IsCanAddNewRequest()) {
        request.Now = Request::Place::Waiting;
        request.WaitOrder = ++_waitOrder;
        return;
    }
    if (request.Model.InternetCheck && engine::IsOffline()) {
        ++request.Attempt;
        return Fail(request, Reason::NoInternet, "no internet", true);
    }
    if (!request.Model.InternetCheck || !_ping) return Execute(request);
    request.Now = Request::Place::Pending;
    _ping->Ping([this, id = request.Id](bool isConnected) { OnPing(id, isConnected); });
}

void VNetwork::OnPing(RequestId id, bool isConnected) {
    const RequestPtr request = Find(id);
    if (!request || request->Now != Request::Place::Pending) return;  // the request was cancelled meanwhile
    if (isConnected) return Execute(*request);
    ++request->Attempt;
    Fail(*request, Reason::NoInternet, "no internet", true);
}

void VNetwork::Execute(Request& request) {
    ++request.Attempt;
    request.BeganAt = request.NewsAt = engine::Clock().Time;
    request.Arrived = 0;
    request.Http = std::make_unique<engine::HttpRequest>(request.Method, request.Model.Url);
    const VNetworkRequestModel& model = request.Model;
    if (!AssignHeaders(*request.Http, model, *_app)) {
        return Fail(request, Reason::InvalidHeaders, "Invalid headers", false);
    }
    request.Http->SetBody(model.Data);
    request.Http->SetLimit(model.MostBytes);
    if (const auto& file = model.File) {
        if (!file->Place.empty()) request.Http->SetSink(std::make_shared<engine::HttpSink>(file->Place));
        request.Http->Sink()->Expect(file->Size, file->Crc);
        request.Http->MayLeaveHost();
    }
    request.Now = Request::Place::Running;
    request.Http->Send();
    request.Watch = engine::Run(*this, [this, &request]() -> engine::Routine {
        co_await engine::Until([&request] { return request.IsOver(); });
        Conclude(request);
    });
}

/// Starts waiting requests up to the limit: those with the highest priority first, and among equals the
/// newest.
void VNetwork::StartWaiting() {
    while (IsCanAddNewRequest()) {
        RequestPtr next;
        for (const RequestPtr& request : _requests) {
            if (request->Now != Request::Place::Waiting) continue;
            const auto rank = [](const Request& r) { return std::pair(r.Model.Priority, r.WaitOrder); };
            if (!next || rank(*request) > rank(*next)) next = request;
        }
        if (!next) return;
        TryExecute(*next);
    }
}

void VNetwork::Conclude(Request& request) {
    const engine::HttpRequest& http = *request.Http;
    if (!http.Done()) {
        const auto [limit, message] = *request.Late();
        return Fail(request, limit, message, true);
    }
    switch (http.Outcome()) {
    case engine::HttpOutcome::Success:
        return Succeed(request);
    case engine::HttpOutcome::HttpError:
        if (http.Status() == VNetworkRequestSucceedResult::NotModified && !request.Model.File)
            return Succeed(request);
        return Fail(request, Reason::ResponseCode, http.Error(), MayPassByItself(http.Status()));
    case engine::HttpOutcome::ConnectionError:
        return Fail(request, Reason::ConnectionError, http.Error(), true);
    case engine::HttpOutcome::DataError:
        // The caller reports an unexpected file, because only the caller knows what was expected.
        if ((_settings & ReportDataError) && !http.Sink()->IsOther()) {
            QuellMoorAnalytics::Create("vnetwork_request_error")
                .AddParam("url", http.Url())
                .AddParam("result", "DataProcessingError")
                .AddParam("message", http.Error())
                .AddParam("object", http.Sink()->IsFile() ? "file" : "memory")
                .AddParam("reason", http.Sink()->Error())
                .AddParam("module_ver", "2.1.1")
                .Send();
        }
        return Fail(request, Reason::DataProcessingError, http.Error(), (_settings & RetryOnDataError) != 0);
    }
}

void VNetwork::Succeed(Request& request) {
    const auto callback = request.Model.OnSuccess;
    const engine::HttpRequest& http = *request.Http;
    const VNetworkRequestSucceedResult result{request.Model.Url,
        http.Status(),
        http.Headers(),
        http.Sink(),
        request.Attempt - 1,
        static_cast<float>(engine::Clock().Time - request.BeganAt)};
    Remove(request);
    Call(callback, result);
    StartWaiting();
}

void VNetwork::Fail(Request& failing, Reason reason, std::string message, bool canTryRetry) {
    const RequestPtr request = Find(failing.Id);  // keeps the request while its callbacks run
    const auto http = std::move(request->Http);
    VNetworkRequestFailedResult result{
        request->Model.Url, reason, -1, request->Attempt, std::move(message), {}, {}, canTryRetry};
    if (http && http->Done()) {
        // A wrong address in the settings would show nowhere else. What follows its "?" may name the player.
        // Of a server that doesn't answer, the name is enough.
        const std::string& url = http->Url();
        const char* const end = http->Status() ? "?" : "/?";
        const std::string address = url.substr(0, url.find_first_of(end, url.find("//") + 2));
        if (!engine::IsOffline() && _failing.insert(address).second)
            engine::Log().Warning(address + ": " + http->Error());
        result.ResponseCode = http->Status();
        result.ResponseHeaders = http->Headers();
        result.DownloadHandler = http->Sink();
    }
    const VNetworkRequestModel& model = request->Model;
    const bool isOver = !canTryRetry || !model.InternetCheck || !request->HasTries();
    if (isOver) {
        Remove(*request);
    } else {
        request->Now = Request::Place::Pause;
        const auto seconds = model.RetryDelays[request->Attempt - 1];
        request->Pause = engine::After(*this, static_cast<float>(seconds), [this, id = request->Id] {
            if (const RequestPtr paused = Find(id)) TryExecute(*paused);
        });
    }
    Call(model.OnFailedAttempt, result);
    if (isOver) Call(model.OnFailed, result);
    StartWaiting();
}

void VNetwork::Remove(const Request& gone) {
    const RequestPtr request = Find(gone.Id);
    request->Now = Request::Place::Gone;
    request->Watch.Stop();
    request->Http.reset();
    engine::Kill(request->Pause);
    std::erase(_requests, request);
}

}  // namespace platform
