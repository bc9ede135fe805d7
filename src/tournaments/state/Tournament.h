#pragma once

#include "core/storage/SavedRecord.h"
#include "tournaments/records/StoredRecords.h"
#include "tournaments/state/StandingsState.h"
#include "tournaments/state/TournamentClock.h"

namespace tournaments {

/// Keys of the file "events_progress".
enum class OncePerTournament {
    RewardsApplied,
    IsPromotionShownTotal,
    IsPromotionShownMax,
    BannerShowed,
    IsPromoPopupShown,
    IsParticipant,
};
engine::AsWritten Names(OncePerTournament);

/// Who is where. Who has more points is ahead; of equal ones, who had them first. The same rows serve every
/// type of board.
BoardState RankedBoard(
    LeaderboardType type, std::vector<TournamentsResponseTournamentLeaderboardData> players);

/// What the player has won, each once.
std::vector<WonMedal> MedalsIn(const TournamentsResponseTournamentData& result);
std::vector<std::uint32_t> AvatarsIn(const TournamentsResponseTournamentData& result);

/// The one tournament that the player takes part in: what the server said of it, and what the player has done
/// and seen. The latter is the file "events_progress", which goes with the tournament.
class Tournament {
public:
    /// The player has gone, perhaps in an earlier run: the next one hasn't done or seen any of it.
    static void Forget(core::LocalStorage& storage);

    /// What an earlier tournament left in the file is forgotten.
    Tournament(core::LocalStorage& storage,
        const TournamentClock& clock,
        const TournamentsResponseTournamentData& word);

    const std::string& Id() const { return _word.Uuid; }
    const TournamentsResponseTournamentInfoData& Info() const { return *_word.Info; }

    // ---- What the server says. What it leaves out stays as it was.
    /// `isFresh`: it comes from the server, not from the file. `waitingPoints`: those that it hasn't counted
    /// and that may belong to this tournament.
    void Update(const TournamentsResponseTournamentData& word, bool isFresh, int waitingPoints);
    void Finish(const TournamentsResponseTournamentData& result);

    // ---- How it stands
    tournaments::Phase Phase() const;
    bool IsOn() const { return tournaments::IsOn(Phase()); }
    bool IsCalibrated() const { return _word.GamesLeft == 0; }
    int Points() const;  // on the first board, without those on their way
    bool HasVisitedBoards() const { return _progress->VisitedLeaderboards; }
    bool HasVisitedScreen() const { return _progress->VisitedTournamentScreen; }
    std::vector<WonMedal> Medals() const { return MedalsIn(_word); }
    std::vector<std::uint32_t> Avatars() const { return AvatarsIn(_word); }
    /// Without what only its package knows.
    StandingsState ToState() const;

    // ---- What the player does
    void AddPoints(int score);
    void ScreenSeen();
    /// False: they had seen it so before.
    bool BoardSeen(LeaderboardType board);

    /// What happens once in each tournament, and stays with it through restarts.
    bool Has(OncePerTournament what) const;
    void Note(OncePerTournament what);
    /// The player was told how many levels it takes, and not yet that they are through.
    bool OwesCalibrationPassed() const;
    void CalibrationPassedTold();

    void ReportNameChange() const;
    /// It is over for the player: its file goes.
    void Remove() { _progress.Remove(); }

private:
    void Take(const TournamentsResponseTournamentData& word);
    void Owe(bool calibrationPassed);
    void ReportNew();
    void ReportCalibration();
    void ReportFinish();

    const TournamentClock& _clock;
    core::SavedRecord<TournamentsEventProgressData> _progress;
    TournamentsResponseTournamentData _word;
    std::vector<BoardState> _boards;  // without what the player has seen of them
    bool _isFinished = false;
    bool _isUpToDate = false;
};

}  // namespace tournaments
