#pragma once

#include "core/runtime/Deadline.h"
#include "tournaments/records/Messages.h"
#include "tournaments/state/TournamentLook.h"

#include <string>
#include <vector>

namespace tournaments {

// What screens draw. All of it are copies: an answer that comes later never changes a row under an animation.

struct PlayerRowState {
    int Place = 0;     // from 1
    std::string Name;  // of the player: as the server calls them; see TournamentsFacade::Nickname
    int Points = 0;
    bool IsPlayer = false;
    std::uint32_t Avatar = 0;             // 0: none
    TrophyType Medal = TrophyType::None;  // what the place would win if the tournament ended now
    std::uint32_t Award = 0;              // the number of that medal
    std::uint32_t Gift = 0;               // an avatar that the place would win; 0: none
};

struct BoardState {
    LeaderboardType Type = LeaderboardType::total_score;
    std::vector<PlayerRowState> Rows;  // the first place first
    int PlayerRow = -1;                // -1: none
    /// Where and with what the player last saw their row; 0: they haven't seen this board yet. The row climbs
    /// from there.
    int SeenPlace = 0;
    int SeenPoints = 0;
    int Rise = 0;            // places since the answer before the latest one
    std::uint32_t Gift = 0;  // the avatar that this board offers; 0: none
    int GiftPlaces = 0;      // how many places win it

    const PlayerRowState* Player() const { return PlayerRow < 0 ? nullptr : &Rows[PlayerRow]; }
    /// The player's place is another one than they last saw.
    bool HasNews() const { return SeenPlace > 0 && PlayerRow >= 0 && SeenPlace != PlayerRow + 1; }
};

enum class Phase {
    None,         // there is none, or nothing of it may be shown
    Pending,      // it hasn't begun
    Calibration,  // a few levels to win until the player is placed
    Running,
    Over,    // the time is up, and the server hasn't told the result yet
    Result,  // and has told it
};
constexpr bool IsOn(Phase phase) {
    return phase == Phase::Calibration || phase == Phase::Running;
}

/// The tournament that is on.
struct StandingsState {
    tournaments::Phase Phase = Phase::None;
    bool IsOn() const { return tournaments::IsOn(Phase); }
    std::string Id;
    std::string Name;                // the ending of its texts: "tournaments_leaderboards_title_" + Name
    engine::Date Begin, End;         // in UTC …
    core::ServerClock Clock;         // … by this clock
    int LevelsToGo = 0;              // until the player is placed
    int LevelsAtFirst = 0;           // how many they were
    bool IsVisited = false;          // the player has opened its screens before
    bool IsUpToDate = false;         // off: the server has something newer to tell, such as a level won since
    int PointsOnTheirWay = 0;        // won, and not yet counted in the player's row
    std::vector<BoardState> Boards;  // all points first; a tournament may have one or both
    /// There is something to show of it. Else only the server knows.
    bool IsKnown() const { return LevelsToGo > 0 || !Boards.empty(); }
    /// On the first board; none: not placed yet.
    const PlayerRowState* Player() const { return Boards.empty() ? nullptr : Boards.front().Player(); }
    TournamentLook Look;
};

enum class PopUpType { CalibrationPassed, EventEnded, Promo };

struct WonMedal {
    std::uint32_t Award = 0;
    TrophyType Medal = TrophyType::None;
    int Place = 0;  // from 1
};

/// A popup that waits for a free moment.
struct PopupState {
    PopUpType Type = PopUpType::Promo;
    StandingsState Standings;
    /// Of EventEnded: medals come first, then avatars. Neither: "next time".
    std::vector<WonMedal> Medals;
    std::vector<std::uint32_t> Avatars;
};

}  // namespace tournaments
