#pragma once

#include "core/runtime/Deadline.h"
#include "tournaments/state/Tournament.h"

#include <optional>

namespace awards {
struct AwardEvent;
}

namespace tournaments {

class LatestReply;
class TournamentPackage;
class TournamentServer;
class WonLevels;
struct TournamentsSettings;

/// Runs one tournament after the other, by the server's answers:
///
///   calibration --some won levels--> running --time over--> result --seen--> next
///
/// The result stays until the player has seen it. The next tournament isn't shown before that, but won levels
/// already count for it.
class TournamentCycle final : public engine::Tracked {
public:
    TournamentCycle(const TournamentsSettings& settings,
        core::LocalStorage& storage,
        TournamentClock& clock,
        WonLevels& wonLevels,
        LatestReply& latest,
        TournamentServer& server,
        TournamentPackage& package,
        const GetLegacyProgress& legacy);

    /// The present tournament. Null if there is none, or if its package hasn't arrived yet.
    Tournament* Current() { return _current ? &*_current : nullptr; }
    /// Whether the player can see the tournament. Silent tournaments, and those without a usable package,
    /// count wins but aren't shown.
    bool CanShow() const;
    engine::Event<> Changed;
    // For other features; see `ITournamentsFacade` and `TournamentsFacade`.
    engine::Event<std::string> BecameParticipant;
    engine::Event<std::string, int> Finished;
    engine::Event<const awards::AwardEvent&> MedalGiven;

    /// Whether the result has something to tell. Players who have won nothing are told only if they are in
    /// the standings, have points or have looked there, and only for some days.
    bool IsResultWaiting() const;
    /// The player asks for the result, so everybody in the standings is told.
    void WantResult() { _isResultWanted = true; }
    /// Call this when the first popup of the result has opened: it saves the player's medals and avatars.
    /// After a restart the result isn't told again.
    void ResultShown();
    void ResultClosed();

private:
    /// Goes on with the tournament of the latest reply. `isFresh`: the reply has just come, or another
    /// tournament has just ended. Levels that were won meanwhile then count for this one at once, though the
    /// server doesn't have them yet.
    void Follow(bool isFresh);
    void Apply(bool isFresh);
    void FollowClock();
    bool HasNews() const;  // whether the result has something to tell the player
    bool IsLongOver() const;
    void End();
    void GivePrizes(const TournamentsResponseTournamentData& result);
    void Leave();

    const TournamentsSettings& _settings;
    core::LocalStorage& _storage;
    TournamentClock& _clock;
    WonLevels& _wonLevels;
    LatestReply& _latest;
    TournamentServer& _server;
    TournamentPackage& _package;
    const GetLegacyProgress& _legacy;

    std::optional<Tournament> _current;
    core::Deadline _turn;   // the beginning or the end of the tournament
    bool _isFresh = false;  // the server has answered in this session
    bool _isResultShown = false;
    bool _isResultWanted = false;
};

}  // namespace tournaments
