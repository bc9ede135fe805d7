#pragma once

#include "core/storage/SavedRecord.h"
#include "tournaments/records/StoredRecords.h"
#include "tournaments/state/TournamentClock.h"

#include <functional>
#include <set>

namespace tournaments {

/// The won levels that the server hasn't got yet. Each is one entry of the file "saved_game_results", from
/// the win that it belongs to until the server has answered to it, through any number of restarts.
class WonLevels {
public:
    WonLevels(core::LocalStorage& storage, const TournamentClock& clock);

    /// Saved with the `core::Deed` of the win. Nobody may have signed in yet: then `player` is empty.
    void Add(int score, const std::string& player);
    /// Levels that were won before anybody had signed in are this player's.
    void Adopt(const std::string& player);
    /// Levels dated by the device's clock move onto the server's, as far as that is known: from now on the
    /// server can be told of them.
    void FollowClock();

    using Levels = std::vector<TournamentsSavedGameResultData>;
    /// Those of that player's that the server can be told now.
    Levels ReadyFor(const std::string& player) const;
    /// The server has those with these ids: with the `core::Deed` in which its answer is saved.
    void Forget(const std::vector<std::int64_t>& delivered);

    /// Whether any of that player's wait for the server's clock.
    bool HasUndatedFor(const std::string& player) const;
    /// Who has some that are ready, without that player.
    std::set<std::string> OthersThan(const std::string& player) const;
    /// Points of that player that the server hasn't counted, of levels won at such moments of its clock.
    int PointsOf(const std::string& player, const std::function<bool(std::int64_t)>& isWanted) const;

private:
    const TournamentClock& _clock;
    core::SavedRecord<TournamentsSavedGameResultsData> _levels;
};

}  // namespace tournaments
