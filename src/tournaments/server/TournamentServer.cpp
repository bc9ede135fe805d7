#include "tournaments/server/TournamentServer.h"

#include "core/container/ProjectContext.h"
#include "core/storage/Deed.h"
#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "platform/config/IConfigController.h"
#include "platform/config/IQuellAbController.h"
#include "tournaments/TournamentsSetup.h"
#include "tournaments/reports/TournamentReports.h"
#include "tournaments/state/LatestReply.h"
#include "tournaments/state/TournamentClock.h"
#include "tournaments/state/WonLevels.h"

#include <algorithm>
#include <charconv>
#include <utility>

namespace tournaments {

using core::ProjectContext;
using platform::VNetworkRequestFailedReason;

namespace {

/// None for a header that is missing or no number.
std::optional<std::int64_t> Number(const engine::HttpHeaders& headers, const char* name) {
    const std::string text = engine::FindHeader(headers, name).value_or("");
    std::int64_t number = 0;
    const auto read = std::from_chars(text.data(), text.data() + text.size(), number);
    if (text.empty() || read.ec != std::errc() || read.ptr != text.data() + text.size()) return std::nullopt;
    return number;
}

constexpr const char* updateTime = "X-Quell-Update-Time";

std::optional<std::int64_t> TimeIn(const engine::HttpHeaders& headers) {
    const auto time = Number(headers, "X-Quell-Time");
    return time ? time : Number(headers, "X-Quell-Timestamp");
}

/// It may be unreadable.
bool IsReply(const platform::AskResult<TournamentsResponseData>& reply) {
    return reply || reply.Fault().Reason == VNetworkRequestFailedReason::DataProcessingError;
}

/// The server has got what was sent. A reply without its time comes from somebody else: a hotel's network
/// that wants a password, say.
bool HasArrived(const platform::AskResult<TournamentsResponseData>& reply) {
    return IsReply(reply) && TimeIn(reply ? reply->Headers : reply.Fault().ResponseHeaders);
}

/// As far as the pause after it depends on it.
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
      _others(
          *this, *ProjectContext::GetInstance<platform::VNetwork>(), {.Order = platform::AskOrder::OneByOne}),
      _time(*this,
          *ProjectContext::GetInstance<platform::VNetwork>(),
          {.Order = platform::AskOrder::NewestOnly}) {}

// ---- Who plays

void TournamentServer::SignIn(const std::string& player) {
    const std::string known = _user->Value;
    if (!known.empty() && known != player) SignOut();
    _player = player;
    _wonLevels.Adopt(player);
    SendForOthers();
    if (known != player) {
        _user->Value = player;
        _user.SaveLater();
        return Ask(RequestReason::session);
    }
    const bool isOwed = _common->ShouldUpgradeEvent || !_latest.IsOnDisk();
    const bool isUpgrade = isOwed && !TournamentFor(RequestReason::upgrade).empty();
    if (!isUpgrade) Answered.Raise(false);
    Ask(isUpgrade ? RequestReason::upgrade : RequestReason::session);
}

void TournamentServer::SignOut() {
    const core::Deed all(_storage);
    _player.clear();
    _nextTime.Stop();
    _ask.Cancel();
    _time.Cancel();
    _waiting.reset();
    _wonLevels.Return(std::exchange(_sent, {}), false);
    _next = {};
    SignedOut.Raise();
    _begunByOlderGame.Remove();
    _user.Remove();
    _latest.Remove();
    _lastRequest.Remove();
}

/// Levels of players who have played here before.
void TournamentServer::SendForOthers() {
    for (const std::string& player : _wonLevels.OthersThan(_player)) {
        const auto levels = _wonLevels.Take(player);
        TournamentsRequestData request{
            TournamentsRequestData::Unchanged, TournamentsRequestData::Unchanged, {}};
        for (const auto& level : levels) request.Games.push_back(level.Result.GameInfo);
        auto question = QuestionFor(player, "/2.0");
        question.Headers.emplace_back("X-Quell-Action", engine::NameOf(RequestReason::game));
        (void)_others.Post(std::move(question), request, [this, levels](const Reply& reply) {
            _wonLevels.Return(levels, HasArrived(reply));
        });
    }
}

// ---- Asking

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

TournamentsRequestData TournamentServer::NewRequest() const {
    constexpr int farthest = 12;
    const int hours = static_cast<int>(engine::Clock().LocalOffset().TotalHours());
    const int zone = std::clamp(hours, -farthest, farthest);
    constexpr auto unchanged = TournamentsRequestData::Unchanged;
    const bool isKnown = zone == _lastRequest->TimeZone;
    // The game has no score groups.
    return {isKnown ? unchanged : zone, unchanged, {}};
}

std::string TournamentServer::TournamentFor(RequestReason reason) const {
    if (reason != RequestReason::click && reason != RequestReason::upgrade) return {};
    if (_latest->Tournament()) return _latest->Tournament()->Uuid;
    return reason == RequestReason::upgrade ? _begunByOlderGame->Id : "";
}

void TournamentServer::Ask(RequestReason reason) {
    if (_player.empty() || IsBusy()) return;
    if (!_wonLevels.HasUndatedFor(_player)) return Send(reason);
    _waiting = reason;
    AskForTime();
}

void TournamentServer::Send(RequestReason reason) {
    TournamentsRequestData request = NewRequest();
    _sent = _wonLevels.Take(_player);
    for (const auto& level : _sent) request.Games.push_back(level.Result.GameInfo);

    auto question = QuestionFor(_player, "/2.0");
    const auto add = [&](const char* name, const std::string& value) {
        if (!value.empty()) question.Headers.emplace_back(name, value);
    };
    add("X-Quell-State", _lastRequest->ServerState);
    add("X-Quell-Action", std::string(engine::NameOf(reason)));
    add("X-Quell-Tournament", TournamentFor(reason));
    add("X-Quell-Last-Error", _next.LastError());
    _asked = engine::Clock().Real();
    const auto asked =
        _ask.Post(std::move(question), request, [this, reason, zone = request.TimeZone](const Reply& reply) {
            const bool isOld = IsAnswerOld();
            OnReply(reply, reason, zone);
            if (reply && isOld) Ask(RequestReason::session);
        });
    if (!asked) _wonLevels.Return(std::exchange(_sent, {}), false);
}

void TournamentServer::AskForTime() {
    if (_player.empty() || _ask.IsBusy()) return;
    _asked = engine::Clock().Real();
    _time.Get(QuestionFor(_player, "/timestamp"),
        [this](const platform::AskResult<std::string>& reply) { OnTime(reply); });
}

void TournamentServer::ScheduleNext() {
    _nextTime.Stop();
    if (_latest->TournamentResult() || !_latest->Tournament() || _next.Delay() < 1) return;
    _nextTime.Start(
        _clock.Clock().UtcNow() + engine::Duration::Seconds(_next.Delay()),
        [this] { Ask(RequestReason::empty); },
        _clock.Clock());
}

// ---- Answers

bool TournamentServer::IsAnswerOld() const {
    return engine::Clock().Real() - _asked > _settings.RequestTimeout;
}

void TournamentServer::FollowTime(const engine::HttpHeaders& headers) {
    const auto told = TimeIn(headers);
    if (!told) return;
    _clock.Told(*told);
    _wonLevels.FollowClock();
}

void TournamentServer::OnTime(const platform::AskResult<std::string>& reply) {
    if (reply && IsAnswerOld()) return AskForTime();
    FollowTime(reply ? reply->Headers : reply.Fault().ResponseHeaders);
    if (const auto reason = std::exchange(_waiting, {})) {
        // Who can't tell the time can't be asked for the rest, either.
        const bool hasFailed = !reply && !_clock.IsTold();
        hasFailed ? OnReply(reply.Fault(), *reason, TournamentsRequestData::Unchanged) : Send(*reason);
    } else if (_wonLevels.HasFor(_player)) {
        Ask(RequestReason::game);
    }
}

void TournamentServer::OnReply(const Reply& reply, RequestReason reason, int timeZone) {
    const auto& headers = reply ? reply->Headers : reply.Fault().ResponseHeaders;
    if (!IsAnswerOld()) FollowTime(headers);
    const auto told = Number(headers, updateTime);
    constexpr int usualHours = 6, hour = 3600;
    const int hours = ProjectContext::GetInstance<platform::IConfigController>()->GetConfigValue(
        "tournaments_next_update_h", usualHours);
    _next.Told(told, _clock.Now(), std::max(0, hours) * static_cast<double>(hour));

    if (reply && reply->New && _latest.IsAcceptable(*reply->New)) return OnAccepted(*reply, timeZone);

    // A server that keeps the player's points in its answers has them only once an answer is taken. All
    // others have them by now.
    const bool isDelivered = HasArrived(reply) && !engine::FindHeader(headers, "X-Quell-State");
    _wonLevels.Return(std::exchange(_sent, {}), isDelivered);
    bool isTriedAgain = true;
    if (IsReply(reply)) {
        _next.Succeeded();
    } else {
        const auto& failure = reply.Fault();
        if (reason != RequestReason::empty) _next.Begin();
        isTriedAgain = _next.Failed(CodeOf(failure),
            told,
            _clock.Now(),
            failure.DownloadHandler ? failure.DownloadHandler->Body() : std::string());
    }
    Failed.Raise();
    if (isTriedAgain) ScheduleNext();
}

void TournamentServer::OnAccepted(const platform::Answer<TournamentsResponseData>& answer, int timeZone) {
    {
        // The points are in the answer and in the state that comes with it: they leave the queue with both
        // saved, so that none is lost or sent twice.
        const core::Deed all(_storage);
        _wonLevels.Return(std::exchange(_sent, {}), true);
        if (timeZone != TournamentsRequestData::Unchanged) _lastRequest->TimeZone = timeZone;
        _lastRequest->ServerState = answer.Header("X-Quell-State");
        _lastRequest.SaveLater();
        _latest.Accept(*answer.New);
        if (std::exchange(_common->ShouldUpgradeEvent, false)) _common.SaveLater();
        if (_begunByOlderGame.IsOnDisk()) _begunByOlderGame.Remove();
        _next.Succeeded();
        Answered.Raise(true);
    }
    if (_wonLevels.HasFor(_player)) Ask(RequestReason::game);  // won while the request was under way
}

}  // namespace tournaments
