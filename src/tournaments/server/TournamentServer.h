#pragma once

#include "core/runtime/Deadline.h"
#include "core/storage/SavedRecord.h"
#include "platform/network/Ask.h"
#include "tournaments/records/StoredRecords.h"
#include "tournaments/server/NextRequest.h"
#include "tournaments/state/WonLevels.h"

#include <functional>
#include <optional>

namespace tournaments {

class LatestReply;
class TournamentClock;
struct TournamentsSettings;

/// Why the server is asked. It hears the name.
enum class RequestReason {
    empty,    // it is time again
    click,    // the player wants to see the standings
    game,     // a level was won
    upgrade,  // a tournament that an older game had begun shall go on
    session,  // the game has been started, or come back to after a while
};
constexpr auto Names(RequestReason) {
    using enum RequestReason;
    return std::array{engine::Named{empty, ""},
        engine::Named{click, "click"},
        engine::Named{game, "game"},
        engine::Named{upgrade, "upgrade"},
        engine::Named{session, "session"}};
}

/// Tells the server of won levels and hears from it how the tournament stands: one question after the other.
/// What comes up meanwhile goes with the next one.
class TournamentServer final : public engine::Tracked {
public:
    TournamentServer(const TournamentsSettings& settings,
        core::LocalStorage& storage,
        core::SavedRecord<CommonPersistentData>& common,
        TournamentClock& clock,
        WonLevels& wonLevels,
        LatestReply& latest);

    /// With each start and session. Another player than the last one begins without the data of that one,
    /// whose won levels are still delivered.
    void SignIn(const std::string& player);
    void SignOut();
    const std::string& Player() const { return _player; }

    /// Nothing happens without a player. An answer that is on its way serves, too.
    void Ask(RequestReason reason);
    /// Only what time it is: the game was away.
    void AskForTime();
    bool IsBusy() const { return _talk.Running(); }
    /// The latest reply is in use: from now on the server is asked again when it wishes.
    void ScheduleNext();

    /// There is a reply to follow. Off: it is the stored one.
    engine::Event<bool> Answered;
    engine::Event<> Failed;
    /// The player has gone, with all data of theirs but the won levels.
    engine::Event<> SignedOut;

private:
    using Reply = platform::AskResult<TournamentsResponseData>;

    void Begin();
    engine::Routine Talk();

    platform::Question QuestionFor(const std::string& player, const std::string& path) const;
    platform::Question QuestionFor(RequestReason reason) const;
    std::string TournamentFor(RequestReason reason) const;
    int TimeZoneToTell() const;
    bool IsOver(std::int64_t since = 0) const;

    bool HasSleptOn(const platform::AskBase& question) const;
    void FollowTime(const engine::HttpHeaders& headers);
    bool Accept(const platform::Answer<TournamentsResponseData>& answer,
        int timeZone,
        const WonLevels::Levels& delivered);
    void ForgetDelivered(const WonLevels::Levels& levels);
    void PlanNext(const engine::HttpHeaders& headers);
    void TryLater(const platform::VNetworkRequestFailedResult* failure, RequestReason reason);
    engine::Routine AskOnceOnline(RequestReason reason);

    const TournamentsSettings& _settings;
    core::LocalStorage& _storage;
    core::SavedRecord<CommonPersistentData>& _common;
    TournamentClock& _clock;
    WonLevels& _wonLevels;
    LatestReply& _latest;
    core::SavedRecord<UserTokenData> _user;
    core::SavedRecord<LastRequestData> _lastRequest;
    core::SavedRecord<TournamentInfoData> _begunByOlderGame;

    std::string _player;                   // signed in in this run
    std::optional<RequestReason> _reason;  // of the next question; none: only the time is wanted
    engine::RoutineHandle _talk;
    engine::RoutineHandle _waitForNetwork;
    NextRequest _next;
    core::Deadline _nextTime;
    platform::Ask<TournamentsResponseData> _ask;
    platform::Ask<std::string> _time;
};

}  // namespace tournaments
