#pragma once

#include "tournaments/records/Messages.h"

namespace tournaments {

/// One board: who is where. Who has more points is ahead; of equal ones, who had them first.
class Leaderboard {
public:
    struct Row {
        std::string Name;
        bool IsPlayer = false;
        int Points = 0;
        std::int64_t Since = 0;
        std::uint32_t Avatar = 0;
    };

    /// The same rows serve every type of board.
    Leaderboard(LeaderboardType type, const std::vector<TournamentsResponseTournamentLeaderboardData>& rows);

    LeaderboardType Type() const { return _type; }
    const std::vector<Row>& Rows() const { return _rows; }
    int PlayerRank() const { return _playerRank; }  // from 0; -1: not on it
    int PlayerPoints() const;                       // -1: not on it

private:
    LeaderboardType _type;
    std::vector<Row> _rows;
    int _playerRank = -1;
};

}  // namespace tournaments
