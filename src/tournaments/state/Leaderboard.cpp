#include "tournaments/state/Leaderboard.h"

#include <algorithm>

namespace tournaments {

Leaderboard::Leaderboard(
    LeaderboardType type, const std::vector<TournamentsResponseTournamentLeaderboardData>& rows)
    : _type(type) {
    const bool isBest = type == LeaderboardType::max_score;
    for (const auto& row : rows) {
        _rows.push_back({row.Name,
            row.IsPlayer,
            isBest ? row.BestLevel : row.Sum,
            isBest ? row.BestSince : row.SumSince,
            row.AvatarId});
    }
    // What remains equal, such as all who have no points yet, stays in the server's order.
    std::ranges::stable_sort(_rows, [](const Row& a, const Row& b) {
        if (a.Points != b.Points) return a.Points > b.Points;
        return a.Points != 0 && a.Since < b.Since;
    });
    const auto player = std::ranges::find(_rows, true, &Row::IsPlayer);
    if (player != _rows.end()) _playerRank = static_cast<int>(player - _rows.begin());
}

int Leaderboard::PlayerPoints() const {
    return _playerRank < 0 ? -1 : _rows[static_cast<std::size_t>(_playerRank)].Points;
}

}  // namespace tournaments
