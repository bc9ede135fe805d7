#pragma once

#include "core/runtime/Deadline.h"
#include "tournaments/records/Messages.h"
#include "tournaments/state/TournamentLook.h"

#include <string>
#include <vector>

namespace tournaments {

// The data that screens draw. They are copies, so a later answer never changes a row during its animation.

struct PlayerRowState {
    int Place = 0;     // 1 is the best place
    std::string Name;  // the player's own name here is the server's; see TournamentsFacade::Nickname
    int Points = 0;
    bool IsPlayer = false;
    std::uint32_t Avatar = 0;             // 0: no avatar
    TrophyType Medal = TrophyType::None;  // the medal for this place if the tournament ended now
    std::uint32_t Award = 0;              // the award number of that medal
    std::uint32_t Gift = 0;               // the avatar for this place; 0: none
};

struct BoardState {
    LeaderboardType Type = LeaderboardType::total_score;
    std::vector<PlayerRowState> Rows;  // sorted by place
    int PlayerRow = -1;                // -1: the player isn't on this board
    /// The place and points that the player saw last; 0: the player hasn't seen this board yet. The row
    /// climbs from that place.
    int SeenPlace = 0;
    int SeenPoints = 0;
    int Rise = 0;            // places that the player rose between the server's last two answers
    std::uint32_t Gift = 0;  // the avatar that players can win on this board; 0: none
    int GiftPlaces = 0;      // number of places that win it

    const PlayerRowState* Player() const { return PlayerRow < 0 ? nullptr : &Rows[PlayerRow]; }
    /// Whether the player's place differs from the one that the player saw last.
    bool HasNews() const { return SeenPlace > 0 && PlayerRow >= 0 && SeenPlace != PlayerRow + 1; }
};

enum class Phase {
    None,         // there is no tournament, or it must not be shown
    Pending,      // the tournament hasn't begun
    Calibration,  // the player must win a few levels before the standings include them
    Running,
    Over,    // the time is over, but there is no result yet
    Result,  // the result is there
};
constexpr bool IsOn(Phase phase) {
    return phase == Phase::Calibration || phase == Phase::Running;
}

/// The present tournament.
struct StandingsState {
    tournaments::Phase Phase = Phase::None;
    bool IsOn() const { return tournaments::IsOn(Phase); }
    std::string Id;
    std::string Name;          // for analytics; the title is in the tournament's texts
    engine::Date End;          // in UTC, by the server's clock
    core::ServerClock Clock;   // the server's clock
    int LevelsToGo = 0;        // levels to win until the player is in the standings
    int LevelsAtFirst = 0;     // the number of those levels at the beginning
    bool IsVisited = false;    // the player has opened the tournament's screens before
    bool IsUpToDate = false;   // false: the server has newer standings, for example after a win
    int PointsOnTheirWay = 0;  // points of won levels that the player's row doesn't have yet
    // The board with all points comes first; a tournament may have one board or both.
    std::vector<BoardState> Boards;
    /// Whether the game knows anything about the standings. If not, the server must be asked first.
    bool IsKnown() const { return LevelsToGo > 0 || !Boards.empty(); }
    /// The player's row on the first board; null if the player isn't placed yet.
    const PlayerRowState* Player() const { return Boards.empty() ? nullptr : Boards.front().Player(); }
    TournamentLook Look;
};

enum class PopUpType { CalibrationPassed, EventEnded, Promo };

struct WonMedal {
    std::uint32_t Award = 0;
    TrophyType Medal = TrophyType::None;
    std::string Trophy = {};     // the server's id of this medal
    std::int64_t ClaimedAt = 0;  // when it was won, in seconds since 1970
};

/// A popup that waits for a free moment.
struct PopupState {
    PopUpType Type = PopUpType::Promo;
    StandingsState Standings;
    /// The player's prizes, for EventEnded: the medals are shown first, then the avatars. Without prizes the
    /// popup says "next time".
    std::vector<WonMedal> Medals;
    std::vector<std::uint32_t> Avatars;
};

}  // namespace tournaments
