#include "tournaments/TournamentCycle.h"

#include "awards/server/AwardPictures.h"
#include "awards/state/AwardsManager.h"
#include "awards/state/LegacyAwards.h"
#include "core/container/ProjectContext.h"
#include "core/runtime/DateNumbers.h"
#include "core/runtime/Delays.h"
#include "core/storage/Deed.h"
#include "engine/base/Clock.h"
#include "services/avatars/PlayerAvatars.h"
#include "tournaments/TournamentsSettings.h"
#include "tournaments/server/TournamentPackage.h"
#include "tournaments/server/TournamentServer.h"
#include "tournaments/state/LatestReply.h"
#include "tournaments/state/WonLevels.h"

namespace tournaments {

namespace {

using core::ProjectContext;

/// Downloads the pictures of the tournament's medals early, because later there may be no network.
void FetchTrophies(const TournamentsResponseTournamentInfoData& info) {
    auto* pictures = ProjectContext::TryGetInstance<awards::AwardPictures>();
    if (!pictures || info.IsSilent) return;
    for (const auto& trophy : info.Trophies) pictures->Cache(trophy.AwardResourceId);
}

awards::AwardEvent Describe(const WonMedal& medal) {
    awards::AwardEvent award;
    award.Id = medal.Trophy;
    award.Type = std::int32_t(awards::AwardType::Event);
    award.State = std::int32_t(awards::AwardState::Accepted);
    const auto wonAt = engine::Clock().ToLocal(engine::Date::FromUnix(medal.ClaimedAt));
    award.ReceivedTimestamp = core::ToSecondsPrecision(wonAt);
    award.AwardId = medal.Award;
    award.EventState = awards::AwardEventState::Collected;
    award.EventType = awards::AwardEventType::Tournaments;
    return award;
}

}  // namespace

TournamentCycle::TournamentCycle(const TournamentsSettings& settings,
    core::LocalStorage& storage,
    TournamentClock& clock,
    WonLevels& wonLevels,
    LatestReply& latest,
    TournamentServer& server,
    TournamentPackage& package,
    const GetLegacyProgress& legacy)
    : _settings(settings), _storage(storage), _clock(clock), _wonLevels(wonLevels), _latest(latest),
      _server(server), _package(package), _legacy(legacy) {
    server.Answered.Add(*this, [this](bool isFresh) {
        _isFresh = isFresh;
        Follow(isFresh);
    });
    server.SignedOut.Add(*this, [this] {
        _isResultShown = false;
        Leave();
        Tournament::Forget(_storage);
        Changed.Raise();
    });
    // The server's time comes with an answer, which may also change the tournament. So the answer is handled
    // first, and the new time afterwards.
    clock.Moved.Add(*this, [this] {
        core::DelayFrames(*this, [this] {
            if (!_current) return;
            FollowClock();
            Changed.Raise();
        });
    });
    // If a newer result replaces one that the player hasn't seen, the player still gets the medals and
    // avatars of the older one.
    latest.ResultReplaced.Add(
        *this, [this](const TournamentsResponseTournamentData& result) { GivePrizes(result); });
}

bool TournamentCycle::CanShow() const {
    return _current && !_current->Info().IsSilent && _package.Now() == TournamentPackage::State::Ready;
}

// ---- What the server says

void TournamentCycle::Follow(bool isFresh) {
    if (_isResultShown) return;  // waits until the result's window closes, which calls this function again
    // The server has lost the tournament, or has told only its id, because the player took no part.
    if (_latest->Result && (_latest->IsForceKill() || !_latest->Result->Info)) {
        const core::Deed all(_storage);
        Leave();
        _latest.ForgetResult();
    }
    const auto* told = _latest->Actual();
    if (!told || !told->Info) {
        Leave();
        return Changed.Raise();
    }
    if (_current && _current->Id() != told->Uuid) Leave();
    // If the server names another package for this tournament, it comes with the next start of the game.
    if (_current && _package.Now() == TournamentPackage::State::Ready) return Apply(isFresh);
    const auto& info = *told->Info;
    const std::string& package = info.Wharf.empty() ? _settings.DefaultPackage : info.Wharf;
    _package.Use(package, info.Name, [this, isFresh] { Apply(isFresh); });
    // The earlier tournament is gone, though the next one's package isn't here yet.
    if (!_current) Changed.Raise();
}

void TournamentCycle::Apply(bool isFresh) {
    const auto* told = _latest->Actual();
    if (_isResultShown || !told || !told->Info) return;
    const bool isResult = _latest->Result.has_value();
    const bool isMissing = _package.Now() == TournamentPackage::State::Missing;
    if (isMissing && !isResult && !_current) return _server.ScheduleNext();

    if (!_current) _current.emplace(_storage, _clock, *told, _legacy);
    const std::string id = _current->Id();
    bool joins = false;
    if (isResult) {
        if (const auto place = _current->Finish(*told)) Finished.Raise(id, *place);
        // Without a network, the tournament's package may still come later. If the server can be reached but
        // the package can't, the result waits only a short time for it.
        const bool mayComeYet = isMissing && !(isFresh && IsLongOver());
        if (!HasNews() || !(CanShow() || mayComeYet)) return End();
    } else {
        const auto counts = [&](std::int64_t time) { return !isFresh || told->Info->IsOnAt(time); };
        joins = _current->Update(*told, isFresh, _wonLevels.PointsOf(_server.Player(), counts));
        FetchTrophies(_current->Info());
        FollowClock();
        _server.ScheduleNext();
    }
    Changed.Raise();
    if (joins) BecameParticipant.Raise(id);
}

/// A timer until the tournament begins, and then until it ends.
void TournamentCycle::FollowClock() {
    const auto& info = _current->Info();
    const std::int64_t now = _clock.Now();
    if (now >= info.EndTime) return;
    constexpr auto aSecond = engine::Duration::Seconds(1);
    _turn.Start(
        engine::Date::FromUnix(now <= info.StartTime ? info.StartTime : info.EndTime) + aSecond,
        [this] {
            FollowClock();
            Changed.Raise();
        },
        _clock.Clock());
}

// ---- The end of a tournament

bool TournamentCycle::IsResultWaiting() const {
    return _current && _current->Phase() == Phase::Result && CanShow() && !_isResultShown && HasNews();
}

bool TournamentCycle::HasNews() const {
    if (_current->Info().IsSilent) return false;
    if (!_current->Medals().empty() || !_current->Avatars().empty()) return true;
    if (!_current->IsCalibrated()) return false;
    const bool hasTakenPart = _current->HasVisitedBoards() || _current->Points() > 0;
    return _isResultWanted || (hasTakenPart && !IsLongOver());
}

bool TournamentCycle::IsLongOver() const {
    constexpr std::int64_t twoDays = 2 * 24 * 3600;
    return _clock.Now() - _current->Info().EndTime > twoDays;
}

void TournamentCycle::ResultShown() {
    if (!_current || _current->Phase() != Phase::Result) return;
    _isResultShown = true;
    const auto& result = _latest->Result;
    if (!result || result->Uuid != _current->Id()) return;  // a newer result has come meanwhile
    const core::Deed all(_storage);
    GivePrizes(*result);
    _current->Note(OncePerTournament::RewardsApplied);
    _latest.ForgetResult();
}

void TournamentCycle::ResultClosed() {
    if (!std::exchange(_isResultShown, false)) return;
    Leave();  // even if the next one has the same id, because the makers have prolonged it
    Follow(true);
    // While a result waits, failed requests aren't repeated. But the server may know the next tournament.
    if (!_isFresh) _server.Ask(RequestReason::session);
}

/// Ends the tournament without telling the player.
void TournamentCycle::End() {
    {
        const core::Deed all(_storage);
        GivePrizes(*_latest->Result);
        _latest.ForgetResult();
        Leave();
    }
    Follow(true);
}

void TournamentCycle::GivePrizes(const TournamentsResponseTournamentData& result) {
    if (!result.Info || result.Info->IsSilent) return;
    if (auto* awards = ProjectContext::GetInstance<awards::AwardsManager>()) {
        for (const WonMedal& medal : MedalsIn(result)) {
            awards->Claim(medal.Award, awards::AwardType::Event);
            MedalGiven.Raise(Describe(medal));
        }
    }
    auto& avatars = *ProjectContext::GetInstance<services::PlayerAvatars>();
    for (const std::uint32_t avatar : AvatarsIn(result)) avatars.Claim(avatar, "Tournaments");
}

void TournamentCycle::Leave() {
    _turn.Stop();
    _isResultWanted = false;
    if (!_current) return;
    _current->Remove();
    _current.reset();
    _package.Drop();
}

}  // namespace tournaments
