#pragma once

#include "core/runtime/Deadline.h"
#include "tournaments/state/Tournament.h"

#include <optional>

namespace tournaments {

class LatestReply;
class TournamentPackage;
class TournamentServer;
class WonLevels;
struct TournamentsSettings;

/// One tournament after the other, as the server's answers bring them:
///
///   calibration --some won levels--> running --time over--> result --seen--> next
///
/// The result stays until the player has seen it; the next tournament waits behind it and counts meanwhile.
class TournamentCycle final : public engine::Tracked {
public:
    TournamentCycle(const TournamentsSettings& settings,
        core::LocalStorage& storage,
        TournamentClock& clock,
        WonLevels& wonLevels,
        LatestReply& latest,
        TournamentServer& server,
        TournamentPackage& package);

    /// None: there is no tournament, or its package hasn't come yet.
    Tournament* Current() { return _current ? &*_current : nullptr; }
    const Tournament* Current() const { return _current ? &*_current : nullptr; }
    /// Silent ones, and those whose package is of no use, count without being seen.
    bool CanShow() const;
    engine::Event<> Changed;

    /// The result has something to tell. Who won nothing is only told if they have looked at the standings,
    /// and not days later.
    bool IsResultWaiting() const;
    /// The player asks for it: it is shown in any case.
    void WantResult() { _isResultWanted = true; }
    /// One of its popups is open. Medals and avatars are the player's from now on; what hasn't been told yet
    /// will be, though the game is killed meanwhile.
    void ResultShown();
    void ResultClosed();

private:
    void Follow(bool isFresh);
    void Apply(bool isFresh);
    void FollowClock();
    bool HasNews() const;  // for the player, in its result
    bool IsLongOver() const;
    void End();
    static void GivePrizes(const TournamentsResponseTournamentData& result);
    void Leave();

    const TournamentsSettings& _settings;
    core::LocalStorage& _storage;
    TournamentClock& _clock;
    WonLevels& _wonLevels;
    LatestReply& _latest;
    TournamentServer& _server;
    TournamentPackage& _package;

    std::optional<Tournament> _current;
    core::Deadline _turn;  // its begin or its end
    bool _isResultShown = false;
    bool _isResultWanted = false;
};

}  // namespace tournaments
