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
    /// The server's clock is known: levels dated by the device's move onto it.
    void FollowClock();

    using Levels = std::vector<TournamentsSavedGameResultData>;
    /// All of that player's that can be sent now. They belong to one request until `Return`.
    Levels Take(const std::string& player);
    /// The request is over. Delivered levels are forgotten, with the `core::Deed` in which the answer is
    /// saved.
    void Return(const Levels& levels, bool isDelivered);

    /// Whether `Take` would give any.
    bool HasFor(const std::string& player) const;
    /// Whether any of that player's wait for the server's clock.
    bool HasUndatedFor(const std::string& player) const;
    /// Who has some to send, without that player.
    std::set<std::string> OthersThan(const std::string& player) const;
    /// Points of that player that the server hasn't counted, of levels won at such moments of its clock.
    int PointsOf(const std::string& player, const std::function<bool(std::int64_t)>& isWanted) const;

private:
    bool IsReady(const TournamentsSavedGameResultData& level) const;

    const TournamentClock& _clock;
    core::SavedRecord<TournamentsSavedGameResultsData> _levels;
    std::set<std::int64_t> _underWay;  // by ResultId
};

}  // namespace tournaments
