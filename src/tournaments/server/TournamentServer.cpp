#include "tournaments/server/TournamentServer.h"

#include "core/container/ProjectContext.h"
#include "core/storage/Deed.h"
#include "engine/base/Clock.h"
#include "engine/data/ValueText.h"
#include "engine/device/Device.h"
#include "platform/config/IConfigController.h"
#include "platform/config/IQuellAbController.h"
#include "tournaments/TournamentsSettings.h"
#include "tournaments/reports/TournamentReports.h"
#include "tournaments/state/LatestReply.h"
#include "tournaments/state/TournamentClock.h"
#include "tournaments/state/WonLevels.h"

#include <algorithm>
#include <utility>

namespace tournaments {

using core::ProjectContext;
using platform::VNetworkRequestFailedReason;

namespace {

/// The time in a header of a reply, in seconds since 1970. None if the header is missing or isn't a date in
/// seconds.
std::optional<std::int64_t> TimeIn(const engine::HttpHeaders& headers, const char* name) {
    std::int64_t time = 0;
    const bool isNumber = engine::ParseWhole(engine::FindHeader(headers, name).value_or(""), time);
    return isNumber && engine::Date::FromUnix(time).ToUnix() == time ? std::optional(time) : std::nullopt;
}

constexpr const char* UpdateTime = "X-Quell-Update-Time";

std::optional<std::int64_t> ServerTimeIn(const engine::HttpHeaders& headers) {
    const auto time = TimeIn(headers, "X-Quell-Time");
    return time ? time : TimeIn(headers, "X-Quell-Timestamp");
}

template <class Reply>
const engine::HttpHeaders& HeadersOf(const Reply& reply) {
    return reply ? reply->Headers : reply.Fault().ResponseHeaders;
}

/// Whether a server has replied, even if its message can't be read.
bool IsReply(const platform::AskResult<TournamentsResponseData>& reply) {
    return reply || reply.Fault().Reason == VNetworkRequestFailedReason::DataProcessingError;
}

/// The reply proves that the server has the request. A reply without the server's time comes from another
/// server, for example from a hotel's network that wants a password.
bool HasArrived(const platform::AskResult<TournamentsResponseData>& reply) {
    return IsReply(reply) && ServerTimeIn(HeadersOf(reply));
}

/// Without further values, the request says that they haven't changed.
TournamentsRequestData RequestWith(const WonLevels::Levels& levels,
    int timeZone = TournamentsRequestData::Unchanged,
    int scoreGroup = TournamentsRequestData::Unchanged) {
    TournamentsRequestData request{timeZone, scoreGroup, {}};
    for (const auto& level : levels) request.Games.push_back(level.Result.GameInfo);
    return request;
}

/// Whether the device was asleep between the request and its answer. The answer may be old, and the
/// tournament may be over.
bool HasSleptOn(const platform::AskBase& question) {
    constexpr double slowest = 30;  // seconds, for a bad network that is also busy with other requests
    return engine::Clock().Real() - question.LeftAt() > slowest;
}

/// The kind of a request's failure, as a number for `NextRequest`: the next pause depends on it.
std::optional<int> CodeOf(const platform::VNetworkRequestFailedResult& failure) {
    switch (failure.Reason) {
    case VNetworkRequestFailedReason::ResponseCode:
        return failure.ResponseCode;
    case VNetworkRequestFailedReason::NoInternet:
    case VNetworkRequestFailedReason::ConnectionError:
        return 0;
    default:
        return std::nullopt;
    }
}

}  // namespace

TournamentServer::TournamentServer(const TournamentsSettings& settings,
    core::LocalStorage& storage,
    core::SavedRecord<CommonPersistentData>& common,
    TournamentClock& clock,
    WonLevels& wonLevels,
    LatestReply& latest)
    : _settings(settings), _storage(storage), _common(common), _clock(clock), _wonLevels(wonLevels),
      _latest(latest), _user(storage, ModuleFolder, "user_token"),
      _lastRequest(storage, ModuleFolder, "last_request"),
      _begunByOlderGame(storage, ModuleFolder, "tournament_info"),
      _ask(*this, *ProjectContext::GetInstance<platform::VNetwork>()),
      _time(*this, *ProjectContext::GetInstance<platform::VNetwork>()) {}

// ---- The player who has signed in

void TournamentServer::SignIn(const std::string& player) {
    _wonLevels.Forget(_lastRequest->Delivered);
    const std::string known = _user->Value;
    if (!known.empty() && known != player) SignOut();
    _player = player;
    _wonLevels.Adopt(player);
    if (known != player) {
        _user->Value = player;
        _user.SaveLater();
        return Ask(RequestReason::session);
    }
    const bool isOwed = _common->ShouldUpgradeEvent || !_latest.IsOnDisk();
    const bool isUpgrade = isOwed && !TournamentFor(RequestReason::upgrade).empty();
    Ask(isUpgrade ? RequestReason::upgrade : RequestReason::session);
    // Screens that hear of this may ask the server, too. The reason above is more important.
    if (!isUpgrade) Answered.Raise(false);
}

void TournamentServer::SignOut() {
    const core::Deed all(_storage);
    _player.clear();
    _nextTime.Stop();
    _talk.Stop();
    _ask.Cancel();
    _time.Cancel();
    _reason.reset();
    _next = {};
    SignedOut.Raise();
    _begunByOlderGame.Remove();
    _user.Remove();
    _latest.Remove();
    _lastRequest.Remove();
}

// ---- Asking the server

void TournamentServer::Ask(RequestReason reason) {
    // After a long break, the pause between requests is over, too. Any other reason is more important.
    const bool hasReason = _reason.value_or(RequestReason::empty) != RequestReason::empty;
    const bool isWaiting = _ask.IsWaiting();
    if (_player.empty() || hasReason || (_ask.IsBusy() && !isWaiting)) return;
    if (isWaiting) {  // that request doesn't name the levels that were won since
        _talk.Stop();
        _ask.Cancel();
    }
    _reason = reason;
    Begin();
}

void TournamentServer::AskForTime() {
    if (!_player.empty()) Begin();
}

void TournamentServer::Begin() {
    if (!IsBusy()) _talk = engine::Run(*this, [this] { return Talk(); });
}

engine::Routine TournamentServer::Talk() {
    co_await ProjectContext::GetInstance<platform::IQuellAbController>()->Arrival();
    for (;;) {
        bool sendsUndated = false;
        if (!_reason || _wonLevels.HasUndatedFor(_player)) {
            const auto time = co_await _time.Get(QuestionFor(_player, "/timestamp"));
            if (time && HasSleptOn(_time)) continue;
            FollowTime(HeadersOf(time));
            if (!_reason) co_return;
            // Levels without a date by the server's clock can't be sent yet, and the answer would end the
            // tournament without them. So the game waits for the server's time, but after a day it sends the
            // device's time.
            constexpr std::int64_t aDay = 24 * 3600;
            sendsUndated = IsOver() && _wonLevels.HasUndatedFor(_player);
            if (sendsUndated && !IsOver(aDay)) {
                PlanNext(HeadersOf(time));
                co_return TryLater(time ? nullptr : &time.Fault(), *std::exchange(_reason, {}));
            }
        }
        const RequestReason reason = *std::exchange(_reason, {});

        // Earlier players of this device, whose won levels weren't sent yet.
        auto others = _wonLevels.OthersThan(_player);
        if (reason != RequestReason::session && reason != RequestReason::upgrade) others.clear();
        for (const std::string& other : others) {
            const auto levels = _wonLevels.ReadyFor(other);
            auto question = QuestionFor(other, "/2.0");
            question.Headers.emplace_back("X-Quell-Action", engine::NameOf(RequestReason::game));
            const Reply reply = co_await _ask.Post(std::move(question), RequestWith(levels));
            if (HasArrived(reply)) ForgetDelivered(levels);
        }

        const auto levels = _wonLevels.ReadyFor(_player, sendsUndated);
        const TournamentsRequestData request = RequestWith(levels, TimeZoneToTell(), ScoreGroupToTell());
        const Reply reply = co_await _ask.Post(QuestionFor(reason), request);
        const bool isOld = HasSleptOn(_ask);
        if (!isOld) FollowTime(HeadersOf(reply));
        PlanNext(HeadersOf(reply));
        if (reply && reply->New && Accept(*reply, request, levels)) {
            // Levels that were won during the request are sent with the next one.
            if (!_wonLevels.ReadyFor(_player).empty()) _reason = RequestReason::game;
        } else {
            // Some servers return the points of the sent levels in their answer, and keep them only if the
            // game accepts it. All other servers have these points already.
            const bool keepsPoints = !engine::FindHeader(HeadersOf(reply), "X-Quell-State");
            if (HasArrived(reply) && keepsPoints) ForgetDelivered(levels);
            TryLater(IsReply(reply) ? nullptr : &reply.Fault(), reason);
        }
        if (reply && isOld) _reason = RequestReason::session;
        if (!_reason) co_return;
    }
}

// ---- Questions to the server

platform::Question TournamentServer::QuestionFor(const std::string& player, const std::string& path) const {
    platform::Question question{.Url = _settings.Server + path,
        .HasOwnIds = true,
        .TimeOutSeconds = _settings.RequestTimeout,
        .RetryDelays = {},
        .UseGzip = true};
    auto& headers = question.Headers;
    headers.emplace_back("X-Quell-Vuid", player);
    headers.emplace_back("X-Quell-Version", engine::Device().Version());
    const std::string groups = ProjectContext::GetInstance<platform::IQuellAbController>()->GroupsText();
    if (!groups.empty()) headers.emplace_back("X-Quell-Ab", groups);
    return question;
}

platform::Question TournamentServer::QuestionFor(RequestReason reason) const {
    auto question = QuestionFor(_player, "/2.0");
    const auto add = [&](const char* name, const std::string& value) {
        if (!value.empty()) question.Headers.emplace_back(name, value);
    };
    add("X-Quell-State", _lastRequest->ServerState);
    add("X-Quell-Action", std::string(engine::NameOf(reason)));
    add("X-Quell-Tournament", TournamentFor(reason));
    add("X-Quell-Last-Error", _next.LastError());
    return question;
}

std::string TournamentServer::TournamentFor(RequestReason reason) const {
    if (reason != RequestReason::click && reason != RequestReason::upgrade) return {};
    if (_latest->Running) return _latest->Running->Uuid;
    return reason == RequestReason::upgrade ? _begunByOlderGame->Id : "";
}

int TournamentServer::TimeZoneToTell() const {
    constexpr int farthest = 12;
    const int hours = static_cast<int>(engine::Clock().LocalOffset().TotalHours());
    const int zone = std::clamp(hours, -farthest, farthest);
    return zone == _lastRequest->TimeZone ? TournamentsRequestData::Unchanged : zone;
}

int TournamentServer::ScoreGroupToTell() const {
    const bool isNew = _scoreGroup >= 1 && _scoreGroup != _lastRequest->ScoreGroup;
    return isNew ? _scoreGroup : TournamentsRequestData::Unchanged;
}

/// Whether the running tournament ended at least this many seconds ago.
bool TournamentServer::IsOver(std::int64_t since) const {
    const auto& running = _latest->Running;
    return running && running->Info && _clock.Now() - running->Info->EndTime >= since;
}

void TournamentServer::ScheduleNext() {
    _nextTime.Stop();
    if (_latest->Result || !_latest->Running || _next.Delay() < 1) return;
    _nextTime.Start(
        _clock.Clock().UtcNow() + engine::Duration::Seconds(_next.Delay()),
        [this] { Ask(RequestReason::empty); },
        _clock.Clock());
}

// ---- Answers of the server

void TournamentServer::FollowTime(const engine::HttpHeaders& headers) {
    const auto told = ServerTimeIn(headers);
    if (!told) return;
    _clock.Told(*told);
    _wonLevels.FollowClock();
}

bool TournamentServer::Accept(const platform::Answer<TournamentsResponseData>& answer,
    const TournamentsRequestData& request,
    const WonLevels::Levels& delivered) {
    // The server's answer already contains the points of the sent levels. These levels leave the queue when
    // the answer is saved, so that none is lost or sent twice.
    const core::Deed all(_storage);
    if (!_latest.Accept(*answer.New, request.Games)) {
        // Without the server's state, the player begins anew.
        if (WaitsInVain(*answer.New) && !_lastRequest->ServerState.empty()) {
            _lastRequest->ServerState.clear();
            ForgetTold();
            _lastRequest.SaveLater();
            _reason = RequestReason::session;
        }
        return false;
    }
    ForgetDelivered(delivered);
    // If the server has lost the player, it needs all that this request hasn't told.
    if (answer.New->IsForceKill()) ForgetTold();
    constexpr auto unchanged = TournamentsRequestData::Unchanged;
    if (request.TimeZone != unchanged) _lastRequest->TimeZone = request.TimeZone;
    if (request.ScoreGroup != unchanged) _lastRequest->ScoreGroup = request.ScoreGroup;
    _lastRequest->ServerState = answer.Header("X-Quell-State");
    _lastRequest.SaveLater();
    if (std::exchange(_common->ShouldUpgradeEvent, false)) _common.SaveLater();
    if (_begunByOlderGame.IsOnDisk()) _begunByOlderGame.Remove();
    _next.Succeeded();
    Answered.Raise(true);
    return true;
}

/// Whether the game waits in vain for the end of the tournament that it knows, while the server is at a later
/// one. If somebody has only made a mistake, the server still has the player's medal, so that isn't sure
/// before a week has passed.
bool TournamentServer::WaitsInVain(const TournamentsResponseData& refused) const {
    constexpr std::int64_t aWeek = 7 * 24 * 3600;
    const auto &told = refused.Running, &known = _latest->Running;
    if (!told || !told->IsValid() || !known || told->Uuid == known->Uuid) return false;
    // The damaged latest copy had that end, or the player took no part: then the server tells only the id.
    return _latest.IsOlderCopy() || !known->Info || IsOver(aWeek);
}

/// The next request tells the player's values again, even if they haven't changed.
void TournamentServer::ForgetTold() {
    _lastRequest->TimeZone = 0;
    _lastRequest->ScoreGroup = -1;
}

/// Removes sent levels from the queue, because the server has them. If the latest copy of the queue is
/// damaged, the next start removes them again.
void TournamentServer::ForgetDelivered(const WonLevels::Levels& levels) {
    if (levels.empty()) return;
    const core::Deed all(_storage);
    auto& ids = _lastRequest->Delivered;
    ids.clear();
    for (const auto& level : levels) ids.push_back(level.ResultId);
    _lastRequest.SaveLater();
    _wonLevels.Forget(ids);
}

void TournamentServer::PlanNext(const engine::HttpHeaders& headers) {
    constexpr int usualHours = 6, hour = 3600;
    const int hours = ProjectContext::GetInstance<platform::IConfigController>()->GetConfigValue(
        "tournaments_next_update_h", usualHours);
    _next.Told(TimeIn(headers, UpdateTime), _clock.Now(), std::max(0, hours) * static_cast<double>(hour));
}

/// Plans another request after a failure. `failure` is null if the server has answered, but the answer can't
/// be used.
void TournamentServer::TryLater(const platform::VNetworkRequestFailedResult* failure, RequestReason reason) {
    bool isTriedAgain = true;
    if (failure) {
        if (reason != RequestReason::empty) _next.Begin();
        isTriedAgain = _next.Failed(CodeOf(*failure),
            TimeIn(failure->ResponseHeaders, UpdateTime),
            _clock.Now(),
            failure->DownloadHandler ? failure->DownloadHandler->Body() : std::string());
    } else {
        _next.Succeeded();
    }
    Failed.Raise();
    if (isTriedAgain) ScheduleNext();
}

}  // namespace tournaments
