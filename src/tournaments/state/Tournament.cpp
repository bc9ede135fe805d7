#include "tournaments/state/Tournament.h"

#include "tournaments/reports/TournamentReports.h"

#include <algorithm>
#include <utility>

namespace tournaments {

namespace {

constexpr const char* progressFile = "events_progress";
constexpr const char* calibrationKey = "NeedShowCalibration";

/// Older games kept only the ranks.
void MendScores(TournamentsEventProgressData& progress) {
    progress.SeenPlayerScores.resize(progress.SeenPlayerRanks.size());
}

/// The trophies of one board, the best first.
std::vector<TournamentsResponseTournamentTrophyData> TrophiesOf(
    const TournamentsResponseTournamentInfoData& info, LeaderboardType board) {
    auto trophies = info.Trophies;
    std::erase_if(trophies, [&](const auto& trophy) { return BoardOf(trophy.Type) != board; });
    std::ranges::stable_sort(trophies, {}, &TournamentsResponseTournamentTrophyData::MaxPlace);
    return trophies;
}

/// What was won for all points comes first.
template <class Won>
std::vector<Won> ByBoard(std::vector<Won> won, std::string Won::*board) {
    std::ranges::stable_sort(won, {}, [board](const Won& one) { return BoardOf(one.*board); });
    return won;
}

/// How many places win it.
int PlacesOf(const TournamentsResponseAvatarData& avatar) {
    switch (static_cast<TournamentsAvatarGiveType>(avatar.GiveType)) {
    case TournamentsAvatarGiveType::FirstPlace:
        return 1;
    case TournamentsAvatarGiveType::PrizePlace:
        return avatar.MaxPlace;
    default:
        return 0;
    }
}

/// Where the player stands, as far as the medal allows: standings may be older than it.
int PlaceOf(const TournamentsResponseTournamentAchievementData& won,
    const TournamentsResponseTournamentData& result) {
    const LeaderboardType board = BoardOf(won.Type);
    const int place = Leaderboard(board, result.Scores).PlayerRank() + 1;
    if (!result.Info) return place;
    int first = 1;
    for (const auto& trophy : TrophiesOf(*result.Info, board)) {
        if (trophy.Medal == won.Medal) return std::min(std::max(place, first), trophy.MaxPlace);
        first = trophy.MaxPlace + 1;
    }
    return place;
}

}  // namespace

Tournament::Tournament(
    core::LocalStorage& storage, const TournamentClock& clock, const TournamentsResponseTournamentData& word)
    : _clock(clock), _progress(storage, ModuleFolder, progressFile, {.Mend = &MendScores}), _word(word) {
    if (_progress->TournamentId != _word.Uuid) *_progress = {.TournamentId = _word.Uuid};
    ReportNew();
}

void Tournament::Forget(core::LocalStorage& storage) {
    core::SavedRecord<TournamentsEventProgressData>(storage, ModuleFolder, progressFile).Remove();
}

std::vector<WonMedal> MedalsIn(const TournamentsResponseTournamentData& result) {
    std::vector<WonMedal> medals;
    for (const auto& won :
        ByBoard(result.Achievements, &TournamentsResponseTournamentAchievementData::Type)) {
        const TrophyType medal = TrophyOf(won.Medal);
        if (won.Award == 0 || medal == TrophyType::None) continue;
        if (std::ranges::find(medals, won.Award, &WonMedal::Award) != medals.end()) continue;
        medals.push_back({won.Award, medal, PlaceOf(won, result)});
    }
    return medals;
}

std::vector<std::uint32_t> AvatarsIn(const TournamentsResponseTournamentData& result) {
    std::vector<std::uint32_t> avatars;
    for (const auto& won :
        ByBoard(result.AchievedAvatars, &TournamentsResponseAchievementAvatarData::BoardType)) {
        if (won.Id == 0 || !IsGiveType(won.GiveType)) continue;
        if (std::ranges::find(avatars, won.Id) == avatars.end()) avatars.push_back(won.Id);
    }
    return avatars;
}

// ---- What the server says

void Tournament::Take(const TournamentsResponseTournamentData& word) {
    _word = word;
    const auto before = std::exchange(_boards, {});
    _rises.clear();
    if (_word.Scores.empty()) return;
    if (Info().HasTotalScore) _boards.emplace_back(LeaderboardType::total_score, _word.Scores);
    if (Info().HasMaxScore) _boards.emplace_back(LeaderboardType::max_score, _word.Scores);
    for (const Leaderboard& board : _boards) {
        const auto old = std::ranges::find(before, board.Type(), &Leaderboard::Type);
        const bool isKnown = old != before.end() && old->PlayerRank() >= 0 && board.PlayerRank() >= 0;
        _rises.push_back(isKnown ? old->PlayerRank() - board.PlayerRank() : 0);
    }
}

void Tournament::Update(const TournamentsResponseTournamentData& word, bool isFresh, int waitingPoints) {
    Take(word);
    _isUpToDate = isFresh && waitingPoints == 0;
    // What counted when it was won still does after a restart, however wrong the device's clock is.
    const int points = isFresh ? waitingPoints : std::min(_progress->PendingScore, waitingPoints);
    _progress->PendingScore = IsCalibrated() ? points : 0;
    if (!IsCalibrated()) {
        if (_progress->InitialGamesToCalibrate == 0) _progress->InitialGamesToCalibrate = _word.GamesLeft;
        Owe(State() == TournamentState::Active);
    }
    ReportCalibration();
    if (!Info().IsSilent && IsCalibrated() && Points() > 0) Note(OncePerTournament::IsParticipant);
    _progress.SaveLater();
}

void Tournament::Finish(const TournamentsResponseTournamentData& result) {
    Take(result);
    _isFinished = _isUpToDate = true;
    _progress->PendingScore = 0;
    ReportCalibration();
    ReportFinish();
    _progress.SaveLater();
}

// ---- How it stands

TournamentState Tournament::State() const {
    const std::int64_t now = _clock.Now();
    if (_isFinished || now >= Info().EndTime) return TournamentState::Finished;
    return Info().IsOnAt(now) ? TournamentState::Active : TournamentState::Pending;
}

int Tournament::Points() const {
    return _boards.empty() ? 0 : std::max(0, _boards.front().PlayerPoints());
}

int Tournament::Place(LeaderboardType type) const {
    const auto board = std::ranges::find(_boards, type, &Leaderboard::Type);
    return board == _boards.end() || board->PlayerRank() < 0 ? -1 : board->PlayerRank() + 1;
}

BoardState Tournament::ToState(const Leaderboard& board, std::size_t index) const {
    BoardState state{.Type = board.Type(), .PlayerRow = board.PlayerRank()};
    if (index < _rises.size()) state.Rise = _rises[index];
    const auto avatar = std::ranges::find_if(
        Info().Avatars, [&](const auto& offered) { return BoardOf(offered.BoardType) == board.Type(); });
    if (avatar != Info().Avatars.end()) {
        state.Gift = avatar->Id;
        state.GiftPlaces = PlacesOf(*avatar);
    }
    const auto trophies = TrophiesOf(Info(), board.Type());
    auto trophy = trophies.begin();
    for (const Leaderboard::Row& row : board.Rows()) {
        const int place = static_cast<int>(state.Rows.size()) + 1;
        while (trophy != trophies.end() && trophy->MaxPlace < place) ++trophy;
        const bool hasTrophy = trophy != trophies.end();
        state.Rows.push_back({.Place = place,
            .Name = row.Name,
            .Points = row.Points,
            .IsPlayer = row.IsPlayer,
            .Avatar = row.Avatar,
            .Medal = hasTrophy ? TrophyOf(trophy->Medal) : TrophyType::None,
            .Award = hasTrophy ? trophy->AwardResourceId : 0,
            .Gift = place <= state.GiftPlaces ? state.Gift : 0});
    }
    if (index < _progress->SeenPlayerRanks.size()) {
        state.SeenPlace = _progress->SeenPlayerRanks[index] + 1;
        state.SeenPoints = std::max(0, _progress->SeenPlayerScores[index]);
    }
    return state;
}

StandingsState Tournament::ToState() const {
    const auto phase = [this] {
        switch (State()) {
        case TournamentState::Pending:
            return Phase::Pending;
        case TournamentState::Active:
            return IsCalibrated() ? Phase::Running : Phase::Calibration;
        case TournamentState::Finished:
            break;
        }
        return _isFinished ? Phase::Result : Phase::Over;
    };
    StandingsState state{.Phase = phase(),
        .Id = Id(),
        .Name = Info().Name,
        .Begin = engine::Date::FromUnix(Info().StartTime),
        .End = engine::Date::FromUnix(Info().EndTime),
        .Clock = _clock.Clock(),
        .LevelsToGo = _word.GamesLeft,
        .LevelsAtFirst = std::max(_progress->InitialGamesToCalibrate, _word.GamesLeft),
        .IsVisited = HasVisitedScreen(),
        .IsUpToDate = _isUpToDate,
        .PointsOnTheirWay = _progress->PendingScore};
    for (const Leaderboard& board : _boards) state.Boards.push_back(ToState(board, state.Boards.size()));
    return state;
}

// ---- What the player does

void Tournament::AddPoints(int score) {
    if (State() != TournamentState::Active) return;
    _isUpToDate = false;
    if (!IsCalibrated()) return;
    _progress->PendingScore += score;
    _progress.SaveLater();
}

void Tournament::ScreenSeen() {
    if (std::exchange(_progress->VisitedTournamentScreen, true)) return;
    _progress.SaveLater();
}

bool Tournament::BoardSeen(LeaderboardType type) {
    const auto board = std::ranges::find(_boards, type, &Leaderboard::Type);
    if (board == _boards.end() || board->PlayerRank() < 0) return false;
    const auto index = static_cast<std::size_t>(board - _boards.begin());
    _progress->VisitedLeaderboards = true;
    _progress->SeenPlayerRanks.resize(_boards.size(), -1);
    _progress->SeenPlayerScores.resize(_boards.size(), -1);
    const int rank = std::exchange(_progress->SeenPlayerRanks[index], board->PlayerRank());
    const int points = std::exchange(_progress->SeenPlayerScores[index], board->PlayerPoints());
    if (rank == board->PlayerRank() && points == board->PlayerPoints()) return false;
    _progress.SaveLater();
    return true;
}

bool Tournament::Has(OncePerTournament what) const {
    const auto value = _progress->CustomValues.find(std::string(engine::NameOf(what)));
    return value != _progress->CustomValues.end() && value->second != "False";
}

void Tournament::Note(OncePerTournament what) {
    if (Has(what)) return;
    _progress->CustomValues[std::string(engine::NameOf(what))] = "True";
    _progress.SaveLater();
}

bool Tournament::OwesCalibrationPassed() const {
    const auto value = _progress->CustomValues.find(calibrationKey);
    return value != _progress->CustomValues.end() && !value->second.empty() && IsCalibrated() &&
           State() == TournamentState::Active;
}

void Tournament::CalibrationPassedTold() {
    Owe(false);
    _progress.SaveLater();
}

void Tournament::Owe(bool calibrationPassed) {
    _progress->CustomValues[calibrationKey] = calibrationPassed ? Id() : "";
}

// ---- For the log

void Tournament::ReportNameChange() const {
    Log.Send("tournaments_name_change", {Info().Name, ModuleVersion, _word.ScoreGroup, _word.TimeZone});
}

void Tournament::ReportNew() {
    if (_clock.Now() >= Info().EndTime || std::exchange(_progress->NewTournamentEventSend, true)) return;
    Log.Send(
        "tournaments_new", {Info().Name, ModuleVersion, _clock.Now() < Info().StartTime ? "wait" : "active"});
    _progress.SaveLater();
}

void Tournament::ReportCalibration() {
    if (!IsCalibrated() || std::exchange(_progress->CalibrationEventSend, true)) return;
    Log.Send("tournaments_calibration_finish",
        {Info().Name, ModuleVersion, _progress->InitialGamesToCalibrate, _word.ScoreGroup, _word.TimeZone});
}

void Tournament::ReportFinish() {
    if (std::exchange(_progress->FinishEventSend, true)) return;
    std::string medals[2], places[2];  // of all points, of the best level
    if (IsCalibrated() && !_boards.empty()) {
        for (const auto& won : _word.Achievements) {
            const bool isTotal = BoardOf(won.Type) == LeaderboardType::total_score;
            medals[isTotal ? 0 : 1] = engine::NameOf(TrophyOf(won.Medal));
        }
        const int found[] = {Place(LeaderboardType::total_score), Place(LeaderboardType::max_score)};
        for (int i = 0; i < 2; ++i) {
            if (found[i] >= 0) places[i] = std::to_string(found[i]);
        }
    }
    Log.Send("tournaments_finish", {Info().Name, ModuleVersion, medals[0], places[0], medals[1], places[1]});
}

}  // namespace tournaments
