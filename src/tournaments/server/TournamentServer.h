#pragma once

#include "core/runtime/Deadline.h"
#include "core/storage/SavedRecord.h"
#include "platform/network/Ask.h"
#include "tournaments/records/StoredRecords.h"
#include "tournaments/server/NextRequest.h"
#include "tournaments/state/WonLevels.h"

#include <optional>

namespace tournaments {

class LatestReply;
class TournamentClock;
struct TournamentsSettings;

/// The reason for a request to the server. Its name is sent with the request.
enum class RequestReason {
    empty,    // the pause is over
    click,    // the player wants to see the standings
    game,     // a level was won
    upgrade,  // a tournament that began in an older game must go on
    session,  // the game has started, or the player has come back after a while
};
constexpr auto Names(RequestReason) {
    using enum RequestReason;
    return std::array{engine::Named{empty, ""},
        engine::Named{click, "click"},
        engine::Named{game, "game"},
        engine::Named{upgrade, "upgrade"},
        engine::Named{session, "session"}};
}

/// Sends won levels to the server and gets the state of the tournament. There is one request at a time.
/// Levels that are won meanwhile are sent with the next one.
class TournamentServer final : public engine::Tracked {
public:
    TournamentServer(const TournamentsSettings& settings,
        core::LocalStorage& storage,
        core::SavedRecord<CommonPersistentData>& common,
        TournamentClock& clock,
        WonLevels& wonLevels,
        LatestReply& latest);

    /// Called at each start and session. A new player begins without the data of the last one. The won levels
    /// of the last one are still sent.
    void SignIn(const std::string& player);
    void SignOut();
    const std::string& Player() const { return _player; }

    /// Asks the server for the state of the tournament, if a player has signed in. Does nothing while the
    /// answer to an earlier request is still missing.
    void Ask(RequestReason reason);
    /// The player's group, from 1, in games that have such groups.
    void SetScoreGroup(int group) { _scoreGroup = group; }
    /// Asks only for the server's time, after the game was in the background.
    void AskForTime();
    bool IsBusy() const { return _talk.Running(); }
    /// Call this when the latest reply is in use. From now on the server is asked again at the time that it
    /// has named.
    void ScheduleNext();

    /// Raised when there is a reply to use. True: the server has just sent it; false: it was stored.
    engine::Event<bool> Answered;
    engine::Event<> Failed;
    /// Raised when the player has signed out. All data of the player are deleted, except the won levels.
    engine::Event<> SignedOut;

private:
    using Reply = platform::AskResult<TournamentsResponseData>;

    void Begin();
    engine::Routine Talk();

    platform::Question QuestionFor(const std::string& player, const std::string& path) const;
    platform::Question QuestionFor(RequestReason reason) const;
    std::string TournamentFor(RequestReason reason) const;
    int TimeZoneToTell() const;
    int ScoreGroupToTell() const;
    bool IsOver(std::int64_t since = 0) const;

    void FollowTime(const engine::HttpHeaders& headers);
    bool Accept(const platform::Answer<TournamentsResponseData>& answer,
        const TournamentsRequestData& request,
        const WonLevels::Levels& delivered);
    bool WaitsInVain(const TournamentsResponseData& refused) const;
    void ForgetTold();
    void ForgetDelivered(const WonLevels::Levels& levels);
    void PlanNext(const engine::HttpHeaders& headers);
    void TryLater(const platform::VNetworkRequestFailedResult* failure, RequestReason reason);

    const TournamentsSettings& _settings;
    core::LocalStorage& _storage;
    core::SavedRecord<CommonPersistentData>& _common;
    TournamentClock& _clock;
    WonLevels& _wonLevels;
    LatestReply& _latest;
    core::SavedRecord<UserTokenData> _user;
    core::SavedRecord<LastRequestData> _lastRequest;
    core::SavedRecord<TournamentInfoData> _begunByOlderGame;

    std::string _player;                   // the player who has signed in during this run
    int _scoreGroup = -1;                  // less than 1: the game has no groups
    std::optional<RequestReason> _reason;  // the reason for the next request; none: it only asks for the time
    engine::RoutineHandle _talk;
    NextRequest _next;
    core::Deadline _nextTime;
    platform::Ask<TournamentsResponseData> _ask;
    platform::Ask<std::string> _time;
};

}  // namespace tournaments
