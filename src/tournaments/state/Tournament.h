#pragma once

#include "core/storage/SavedRecord.h"
#include "tournaments/records/StoredRecords.h"
#include "tournaments/state/StandingsState.h"
#include "tournaments/state/TournamentClock.h"

#include <functional>
#include <optional>

namespace tournaments {

/// Things that happen only once in each tournament. They are keys of the file "events_progress".
enum class OncePerTournament {
    RewardsApplied,
    IsPromotionShownTotal,
    IsPromotionShownMax,
    BannerShowed,
    IsPromoPopupShown,
    IsParticipant,
};
engine::AsWritten Names(OncePerTournament);

/// Sorts the rows of a board. More points come first; with equal points, the player who had them first. The
/// same rows are used for every type of board.
BoardState RankedBoard(
    LeaderboardType type, std::vector<TournamentsResponseTournamentLeaderboardData> players);

/// The player's prizes, each of them once.
std::vector<WonMedal> MedalsIn(const TournamentsResponseTournamentData& result);
std::vector<std::uint32_t> AvatarsIn(const TournamentsResponseTournamentData& result);

/// In games that had tournaments before this module: the player's progress there in the tournament with this
/// id. None if there is none.
using GetLegacyProgress =
    std::function<std::optional<TournamentsEventProgressData>(const std::string& tournament)>;

/// The tournament in which the player takes part: the server's data, and what the player has done and seen.
/// The second part is saved in the file "events_progress", which is deleted with the tournament.
class Tournament {
public:
    /// Another player begins: everything that the last one has done and seen is dropped.
    static void Forget(core::LocalStorage& storage);

    /// If the file "events_progress" belongs to an earlier tournament, its content is dropped, and `legacy`
    /// is asked.
    Tournament(core::LocalStorage& storage,
        const TournamentClock& clock,
        const TournamentsResponseTournamentData& word,
        const GetLegacyProgress& legacy = {});

    const std::string& Id() const { return _word.Uuid; }
    const TournamentsResponseTournamentInfoData& Info() const { return *_word.Info; }

    // ---- What the server says, completed by `LatestReply` with values that it left out
    /// `isFresh`: the data come from the server and not from the file. `waitingPoints`: points that the
    /// server hasn't counted and that may belong to this tournament. Returns true once for each tournament:
    /// the player has a first point.
    bool Update(const TournamentsResponseTournamentData& word, bool isFresh, int waitingPoints);
    /// Returns the player's place on the first board, from 0, if the player has points and this is the first
    /// call for this tournament, also over restarts.
    std::optional<int> Finish(const TournamentsResponseTournamentData& result);

    // ---- The state of the tournament
    tournaments::Phase Phase() const;
    bool IsOn() const { return tournaments::IsOn(Phase()); }
    bool IsCalibrated() const { return _word.GamesLeft == 0; }
    int Points() const;  // the player's points on the first board, as the server has counted them
    bool HasVisitedBoards() const { return _progress->VisitedLeaderboards; }
    bool HasVisitedScreen() const { return _progress->VisitedTournamentScreen; }
    std::vector<WonMedal> Medals() const { return MedalsIn(_word); }
    std::vector<std::uint32_t> Avatars() const { return AvatarsIn(_word); }
    /// The data for the screens, without the parts that come from the package.
    StandingsState ToState() const;

    // ---- What the player does
    void AddPoints(int score);
    void ScreenSeen();
    /// Notes that the player sees this board. Returns false if the player has seen it in the same state
    /// before.
    bool BoardSeen(LeaderboardType board);

    /// Things that happen once in each tournament. They are saved, so that they don't repeat after a restart.
    bool Has(OncePerTournament what) const;
    bool Note(OncePerTournament what);  // returns false if it was noted before
    /// Whether the player has won the levels of the calibration and hasn't been told yet. Players are told
    /// only if the calibration still went on at the second answer.
    bool OwesCalibrationPassed() const;
    void CalibrationPassedTold();
    /// Whether the latest answer has ended the calibration. The invitation waits for the next answer, so that
    /// the two popups don't follow one another.
    bool IsNewlyPlaced() const { return _isNewlyPlaced; }

    void ReportNameChange() const;
    /// The tournament is over for the player: deletes its file.
    void Remove() { _progress.Remove(); }

private:
    bool TakesPart() const;  // whether the player has points in a tournament that is shown
    void Take(const TournamentsResponseTournamentData& word);
    void Owe(bool calibrationPassed);
    void ReportNew();
    void ReportCalibration();
    void ReportFinish();

    const TournamentClock& _clock;
    core::SavedRecord<TournamentsEventProgressData> _progress;
    TournamentsResponseTournamentData _word;
    std::vector<BoardState> _boards;  // the boards without the places that the player saw last
    bool _isTold = false;             // there was an answer in this run, or a stored one
    bool _isNewlyPlaced = false;
    bool _isFinished = false;
    bool _isUpToDate = false;
};

}  // namespace tournaments
