#include "platform/network/Ask.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Zip.h"
#include "engine/net/Reachability.h"

#include <algorithm>

namespace platform {

namespace {

constexpr double Pause = 30;  // seconds between two equal questions

/// Whether the body of an answer is packed, in one of the two ways that the game says it takes.
bool IsPacked(const engine::HttpHeaders& headers) {
    const auto way = engine::FindHeader(headers, "Content-Encoding");
    return way == "gzip" || way == "deflate";
}

/// A server's reply, with its tag and its unpacked body.
engine::Result<AskBase::Reply> Unpacked(
    engine::HttpMethod method, const VNetworkRequestSucceedResult& result, std::uint64_t mostBytes) {
    const bool needsBody = method == engine::HttpMethod::Get || method == engine::HttpMethod::Post;
    const bool hasBody = needsBody || !result.Body().empty();
    AskBase::Reply reply{result, hasBody && result.ResponseCode != result.NotModified};
    reply.Etag = result.Header("x-quell-etag").value_or(result.Header("ETag").value_or(""));
    if (!reply.IsNew) return reply;
    if (!IsPacked(result.ResponseHeaders)) {
        reply.Body = result.Body();
        return reply;
    }
    auto unpacked = engine::GzipUnpack(result.Body(), mostBytes);
    if (!unpacked) return engine::Fail(unpacked.Fault());
    reply.Body = std::move(*unpacked);
    return reply;
}

}  // namespace

struct AskBase::Asked {
    engine::HttpMethod Method = engine::HttpMethod::Get;
    Question What;
    std::string Body;
    std::function<void(Result)> Done;
    VNetwork::RequestId Request = 0;
    bool IsHurried = false;
    bool IsCancelled = false;
    std::optional<Result> End;
    engine::RoutineHandle Routine;

    std::string Key() const { return std::string(engine::NameOf(Method)) + What.Url + Body; }
};

AskBase::AskBase(const engine::Tracked& owner, VNetwork& network, AskRules rules)
    : _owner(owner.GetLife()), _network(network), _rules(rules) {}

AskBase::~AskBase() {
    Cancel();
}

bool AskBase::IsWaiting() const {
    return std::ranges::any_of(_asked, [](const AskedPtr& asked) { return asked->Request == 0; });
}

void AskBase::Cancel() {
    for (const AskedPtr& asked : std::exchange(_asked, {})) {
        asked->IsCancelled = true;
        asked->Routine.Stop();
        if (_network) _network->Abort(asked->Request);
    }
}

void AskBase::Hurry() {
    for (const AskedPtr& asked : std::vector(_asked)) {
        asked->IsHurried = true;
        if (_network) _network->ForceRunLastAttempt(asked->Request);
    }
}

void AskBase::TryAgain() {
    for (const AskedPtr& asked : std::vector(_asked)) {
        if (!_network || !_network->IsPaused(asked->Request) || !MayBeAsked(*asked)) continue;
        CountPause(*asked);
        _network->TryAgain(asked->Request);
    }
}

void AskBase::Send(
    engine::HttpMethod method, Question question, std::string body, std::function<void(Result)> done) {
    if (_rules.Order == AskOrder::NewestOnly) Cancel();
    const auto asked =
        std::make_shared<Asked>(Asked{method, std::move(question), std::move(body), std::move(done)});
    _asked.push_back(asked);
    asked->Routine = engine::Run(*this, [this, asked] { return Work(asked); });
}

engine::Routine AskBase::Work(AskedPtr asked) {
    const auto isItsTurn = [&] {
        return _network && _network->IsInitialized() &&
               (_rules.Order != AskOrder::OneByOne || _asked.front() == asked) && MayBeAsked(*asked);
    };
    if (!isItsTurn()) co_await engine::Until(isItsTurn);
    Start(asked);
    if (asked->IsCancelled) co_return;
    co_await engine::Until([&] { return asked->End.has_value(); });
    std::erase(_asked, asked);
    // This must be the last line, because the callback may destroy this object.
    if (_owner->Lasts() && asked->Done) asked->Done(std::move(*asked->End));
}

/// Whether a question may be sent now, or was sent too often. An offline attempt doesn't reach the server, so
/// it is always allowed.
bool AskBase::MayBeAsked(const Asked& asked) const {
    constexpr int atOnce = 10;
    const auto rested = _rested.find(asked.Key());
    return rested == _rested.end() || engine::IsOffline() ||
           rested->second - engine::Clock().Real() <= Pause * (atOnce - 1);
}

void AskBase::CountPause(const Asked& asked) {
    const double now = _leftAt = engine::Clock().Real();
    std::erase_if(_rested, [now](const auto& question) { return question.second <= now; });
    if (engine::IsOffline()) return;
    _rested.try_emplace(asked.Key(), now).first->second += Pause;
}

void AskBase::Start(const AskedPtr& asked) {
    CountPause(*asked);
    Question& what = asked->What;
    VNetworkRequestModel model{
        .Url = what.Url,
        .Priority = what.Priority,
        .Headers = what.Headers,
        .Data = asked->Body,
        .TimeOutSeconds = what.TimeOutSeconds,
        .FirstByteDownloadedTimeOutSeconds = what.FirstByteDownloadedTimeOutSeconds,
        .DownloadedBytesChangedTimeOutSeconds = what.DownloadedBytesChangedTimeOutSeconds,
        .RetryDelays = asked->IsHurried ? std::vector<int>() : what.RetryDelays,
        .HasOwnIds = what.HasOwnIds,
        .MostBytes = _rules.MostBytes,
    };
    if (!what.Etag.empty()) model.Headers.emplace_back("If-None-Match", what.Etag);
    if (!what.UseGzip) {
        model.Headers.emplace_back("Accept-Encoding", "gzip");
    } else if (!model.Data.empty()) {
        model.Data = engine::GzipPack(model.Data);
        model.Headers.emplace_back("Content-Encoding", "gzip");
        model.Headers.emplace_back("Accept-Encoding", "gzip, deflate");
    }
    model.OnSuccess = [asked, mostBytes = _rules.MostBytes](const VNetworkRequestSucceedResult& result) {
        auto reply = Unpacked(asked->Method, result, mostBytes);
        if (!reply) {
            asked->End = Unreadable(result, reply.Fault());
            return;
        }
        if (reply->Etag.empty() && result.ResponseCode == result.NotModified) reply->Etag = asked->What.Etag;
        asked->End = std::move(*reply);
    };
    model.OnFailed = [asked, mostBytes = _rules.MostBytes](VNetworkRequestFailedResult result) {
        if (IsPacked(result.ResponseHeaders)) {
            const std::string packed = result.DownloadHandler->Body();
            result.DownloadHandler = std::make_shared<engine::HttpSink>();
            result.DownloadHandler->Write(engine::GzipUnpack(packed, mostBytes).ValueOr(""));
        }
        asked->End = std::move(result);
    };
    if (what.OnFailedAttempt) model.OnFailedAttempt = engine::Guard(*this, what.OnFailedAttempt);
    VNetwork& network = *_network;
    asked->Request = network.Add(asked->Method, std::move(model));
    // Offline, the first attempt fails before `Add` returns, and OnFailedAttempt may cancel the question.
    if (asked->IsCancelled) network.Abort(asked->Request);
}

VNetworkRequestFailedResult AskBase::Unreadable(const VNetworkRequestSucceedResult& result, std::string why) {
    // A web server may answer a wrong address with a page, as if all were well. That would show nowhere else.
    // What follows the "?" may name the player.
    engine::Log().Once(engine::LogKind::Warning,
        result.Url.substr(0, result.Url.find('?')) + ": the answer can't be read (" +
            result.Header("Content-Type").value_or("of no type") + "): " + why);
    return {result.Url,
        VNetworkRequestFailedReason::DataProcessingError,
        result.ResponseCode,
        result.RetriesDone + 1,
        std::move(why),
        result.DownloadHandler,
        result.ResponseHeaders};
}

}  // namespace platform
