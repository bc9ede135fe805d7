#pragma once

#include "core/storage/SavedRecord.h"
#include "tournaments/records/StoredRecords.h"
#include "tournaments/state/TournamentClock.h"

#include <functional>
#include <set>

namespace tournaments {

/// The won levels that weren't sent to the server yet. Each one stays in the file "saved_game_results" from
/// the win until the server has answered, also over restarts.
class WonLevels {
public:
    WonLevels(core::LocalStorage& storage, const TournamentClock& clock);

    /// Adds a won level. It is saved with the `core::Deed` of the win. `player` is empty if no player has
    /// signed in yet.
    void Add(int score, const std::string& player);
    /// Levels that were won before any player signed in now belong to this player.
    void Adopt(const std::string& player);
    /// Converts the dates of won levels from the device's clock to the server's, if the server's time is
    /// known. Only then these levels can be sent.
    void FollowClock();

    using Levels = std::vector<TournamentsSavedGameResultData>;
    /// The player's levels that can be sent now; with `evenUndated` also those that have only the device's
    /// time.
    Levels ReadyFor(const std::string& player, bool evenUndated = false) const;
    /// Removes these levels, because the server has them. Saved with the `core::Deed` of its answer.
    void Forget(const std::vector<std::int64_t>& delivered);

    /// Whether the server's time isn't known yet for any level that this player has won.
    bool HasUndatedFor(const std::string& player) const;
    /// All other players with levels that can be sent.
    std::set<std::string> OthersThan(const std::string& player) const;
    /// The player's points that the server hasn't counted yet. `isWanted` gets the time of each win by the
    /// server's clock, and says whether that level counts here.
    int PointsOf(const std::string& player, const std::function<bool(std::int64_t)>& isWanted) const;

private:
    const TournamentClock& _clock;
    core::SavedRecord<TournamentsSavedGameResultsData> _levels;
};

}  // namespace tournaments
