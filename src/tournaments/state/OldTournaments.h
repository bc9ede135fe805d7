#pragma once

#include "core/data/StoredPrefsDataProvider.h"
#include "tournaments/records/StoredRecords.h"

#include <optional>
#include <string>

namespace core {
class LocalStorage;
}

namespace tournaments {

/// Takes over the data of older games: single values that they saved by key, and files in an older form. A
/// tournament that was begun there goes on, and its won levels still count. This must happen before any file
/// of the module is read.
class OldTournaments {
public:
    explicit OldTournaments(core::LocalStorage& storage);

private:
    // The small values of older games. Each one is removed after it is saved in its new place.
    core::StoredPrefsDataProvider _values;
};

/// What a game knows that had tournaments of its own before this module.
struct GameTournaments {
    bool IsTutorialPopUpShown = false;
    TournamentsSavedGameResultsData SavedGames;  // won levels that the server doesn't have yet
    std::string SavedUserToken;                  // the player who has signed in
    std::string SavedTournament;                 // the id of the tournament that goes on
    std::optional<TournamentsEventProgressData> SavedTournamentProgress;
};

/// Takes over a game's own tournaments, in place of what this module has saved. Such a game calls this once,
/// in its file in `shell/features`, before the services start.
void MigrateToTournamentsModule(GameTournaments game, core::LocalStorage& storage);

}  // namespace tournaments
