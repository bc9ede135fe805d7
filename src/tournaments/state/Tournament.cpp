#include "tournaments/state/Tournament.h"

#include "tournaments/reports/TournamentReports.h"

#include <algorithm>
#include <utility>

namespace tournaments {

namespace {

constexpr const char* ProgressFile = "events_progress";
constexpr const char* CalibrationKey = "NeedShowCalibration";

/// Adds the points that belong to the saved places, because older games saved only the places.
void MendScores(TournamentsEventProgressData& progress) {
    progress.SeenPlayerScores.resize(progress.SeenPlayerRanks.size());
}

/// The trophies of one board of the standings, from the best to the last.
std::vector<TournamentsResponseTournamentTrophyData> TrophiesOf(
    const TournamentsResponseTournamentInfoData& info, LeaderboardType board) {
    auto trophies = info.Trophies;
    std::erase_if(trophies, [&](const auto& trophy) { return BoardOf(trophy.Type) != board; });
    std::ranges::stable_sort(trophies, {}, &TournamentsResponseTournamentTrophyData::MaxPlace);
    return trophies;
}

/// Sorts prizes by the boards of the standings: those for all points come first, then those for the best
/// level.
template <class Won>
std::vector<Won> ByBoard(std::vector<Won> won, std::string Won::*board) {
    std::ranges::stable_sort(won, {}, [board](const Won& one) { return BoardOf(one.*board); });
    return won;
}

/// The number of places that win this avatar.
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

/// Adds medals and avatars to the rows that win them.
void AddPrizes(BoardState& board, const TournamentsResponseTournamentInfoData& info) {
    const auto avatar = std::ranges::find_if(
        info.Avatars, [&](const auto& offered) { return BoardOf(offered.BoardType) == board.Type; });
    if (avatar != info.Avatars.end()) {
        board.Gift = avatar->Id;
        board.GiftPlaces = PlacesOf(*avatar);
    }
    const auto trophies = TrophiesOf(info, board.Type);
    auto trophy = trophies.begin();
    for (PlayerRowState& row : board.Rows) {
        if (row.Place <= board.GiftPlaces) row.Gift = board.Gift;
        while (trophy != trophies.end() && trophy->MaxPlace < row.Place) ++trophy;
        if (trophy == trophies.end()) continue;
        row.Medal = TrophyOf(trophy->Medal);
        row.Award = trophy->AwardResourceId;
    }
}

}  // namespace

BoardState RankedBoard(
    LeaderboardType type, std::vector<TournamentsResponseTournamentLeaderboardData> players) {
    const bool isBest = type == LeaderboardType::max_score;
    const auto points = [isBest](const auto& player) { return isBest ? player.BestLevel : player.Sum; };
    const auto since = [isBest](const auto& player) { return isBest ? player.BestSince : player.SumSince; };
    // Equal rows, such as players without points, stay in the server's order.
    std::ranges::stable_sort(players, [&](const auto& a, const auto& b) {
        if (points(a) != points(b)) return points(a) > points(b);
        return points(a) != 0 && since(a) < since(b);
    });
    BoardState board{.Type = type};
    for (const auto& player : players) {
        const int row = static_cast<int>(board.Rows.size());
        if (player.IsPlayer && board.PlayerRow < 0) board.PlayerRow = row;
        board.Rows.push_back({.Place = row + 1,
            .Name = player.Name,
            .Points = points(player),
            .IsPlayer = player.IsPlayer,
            .Avatar = player.AvatarId});
    }
    return board;
}

Tournament::Tournament(core::LocalStorage& storage,
    const TournamentClock& clock,
    const TournamentsResponseTournamentData& word,
    const GetLegacyProgress& legacy)
    : _clock(clock), _progress(storage, ModuleFolder, ProgressFile, {.Mend = &MendScores}), _word(word) {
    if (_progress->TournamentId != _word.Uuid) {
        *_progress = (legacy ? legacy(_word.Uuid) : std::nullopt).value_or(TournamentsEventProgressData());
        _progress->TournamentId = _word.Uuid;
        MendScores(*_progress);
    }
    ReportNew();
}

void Tournament::Forget(core::LocalStorage& storage) {
    core::SavedRecord<TournamentsEventProgressData>(storage, ModuleFolder, ProgressFile).Remove();
}

std::vector<WonMedal> MedalsIn(const TournamentsResponseTournamentData& result) {
    std::vector<WonMedal> medals;
    for (const auto& won :
        ByBoard(result.Achievements, &TournamentsResponseTournamentAchievementData::Type)) {
        const TrophyType medal = TrophyOf(won.Medal);
        if (won.Award == 0 || medal == TrophyType::None) continue;
        if (std::ranges::find(medals, won.Award, &WonMedal::Award) != medals.end()) continue;
        medals.push_back({won.Award, medal, won.Trophy, won.ClaimedAt});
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
    if (_word.Scores.empty()) return;
    for (const auto type : {LeaderboardType::total_score, LeaderboardType::max_score}) {
        if (!(type == LeaderboardType::total_score ? Info().HasTotalScore : Info().HasMaxScore)) continue;
        BoardState& board = _boards.emplace_back(RankedBoard(type, _word.Scores));
        AddPrizes(board, Info());
        const auto old = std::ranges::find(before, type, &BoardState::Type);
        const bool isKnown = old != before.end() && old->Player() && board.Player();
        if (isKnown) board.Rise = old->PlayerRow - board.PlayerRow;
    }
}

bool Tournament::Update(const TournamentsResponseTournamentData& word, bool isFresh, int waitingPoints) {
    Take(word);
    const bool isFirst = !std::exchange(_isTold, true);
    _isUpToDate = isFresh && waitingPoints == 0;
    // A level that counted when it was won still counts after a restart, even if the device's clock is wrong.
    const int points = isFresh ? waitingPoints : std::min(_progress->PendingScore, waitingPoints);
    _progress->PendingScore = IsCalibrated() ? points : 0;
    if (!IsCalibrated()) {
        if (_progress->InitialGamesToCalibrate == 0) _progress->InitialGamesToCalibrate = _word.GamesLeft;
        Owe(!isFirst && IsOn());
    }
    _isNewlyPlaced = OwesCalibrationPassed();
    ReportCalibration();
    const bool joins = TakesPart() && Note(OncePerTournament::IsParticipant);
    _progress.SaveLater();
    return joins;
}

std::optional<int> Tournament::Finish(const TournamentsResponseTournamentData& result) {
    Take(result);
    _isFinished = _isUpToDate = true;
    _progress->PendingScore = 0;
    ReportCalibration();
    const bool isNew = !_progress->FinishEventSend;
    ReportFinish();
    _progress.SaveLater();
    return isNew && TakesPart() ? std::optional(_boards.front().PlayerRow) : std::nullopt;
}

// ---- The state of the tournament

Phase Tournament::Phase() const {
    const std::int64_t now = _clock.Now();
    if (_isFinished) return Phase::Result;
    if (now >= Info().EndTime) return Phase::Over;
    if (!Info().IsOnAt(now)) return Phase::Pending;
    return IsCalibrated() ? Phase::Running : Phase::Calibration;
}

bool Tournament::TakesPart() const {
    return !Info().IsSilent && IsCalibrated() && Points() > 0;
}

int Tournament::Points() const {
    const PlayerRowState* player = _boards.empty() ? nullptr : _boards.front().Player();
    return player ? player->Points : 0;
}

StandingsState Tournament::ToState() const {
    StandingsState state{.Phase = Phase(),
        .Id = Id(),
        .Name = Info().Name,
        .End = engine::Date::FromUnix(Info().EndTime),
        .Clock = _clock.Clock(),
        .LevelsToGo = _word.GamesLeft,
        .LevelsAtFirst = std::max(_progress->InitialGamesToCalibrate, _word.GamesLeft),
        .IsVisited = HasVisitedScreen(),
        .IsUpToDate = _isUpToDate,
        .PointsOnTheirWay = _progress->PendingScore,
        .Boards = _boards};
    for (std::size_t i = 0; i < std::min(_boards.size(), _progress->SeenPlayerRanks.size()); ++i) {
        // In a damaged file, the place may be none of the board's.
        const int last = static_cast<int>(_boards[i].Rows.size()) - 1;
        state.Boards[i].SeenPlace = std::clamp(_progress->SeenPlayerRanks[i], -1, last) + 1;
        state.Boards[i].SeenPoints = std::max(0, _progress->SeenPlayerScores[i]);
    }
    return state;
}

// ---- What the player does

void Tournament::AddPoints(int score) {
    if (!IsOn()) return;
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
    const auto board = std::ranges::find(_boards, type, &BoardState::Type);
    const PlayerRowState* player = board == _boards.end() ? nullptr : board->Player();
    if (!player) return false;
    const auto index = static_cast<std::size_t>(board - _boards.begin());
    _progress->VisitedLeaderboards = true;
    _progress->SeenPlayerRanks.resize(_boards.size(), -1);
    _progress->SeenPlayerScores.resize(_boards.size(), -1);
    const int rank = std::exchange(_progress->SeenPlayerRanks[index], board->PlayerRow);
    const int points = std::exchange(_progress->SeenPlayerScores[index], player->Points);
    if (rank == board->PlayerRow && points == player->Points) return false;
    _progress.SaveLater();
    return true;
}

bool Tournament::Has(OncePerTournament what) const {
    const auto value = _progress->CustomValues.find(std::string(engine::NameOf(what)));
    return value != _progress->CustomValues.end() && value->second != "False";
}

bool Tournament::Note(OncePerTournament what) {
    if (Has(what)) return false;
    _progress->CustomValues[std::string(engine::NameOf(what))] = "True";
    _progress.SaveLater();
    return true;
}

bool Tournament::OwesCalibrationPassed() const {
    const auto value = _progress->CustomValues.find(CalibrationKey);
    return value != _progress->CustomValues.end() && !value->second.empty() && Phase() == Phase::Running;
}

void Tournament::CalibrationPassedTold() {
    Owe(false);
    _progress.SaveLater();
}

void Tournament::Owe(bool calibrationPassed) {
    _progress->CustomValues[CalibrationKey] = calibrationPassed ? Id() : "";
}

// ---- Reports for analytics

void Tournament::ReportNameChange() const {
    Analytics.Send("tournaments_name_change", {Info().Name, ModuleVersion, _word.ScoreGroup, _word.TimeZone});
}

void Tournament::ReportNew() {
    if (_clock.Now() >= Info().EndTime || std::exchange(_progress->NewTournamentEventSend, true)) return;
    Analytics.Send(
        "tournaments_new", {Info().Name, ModuleVersion, _clock.Now() < Info().StartTime ? "wait" : "active"});
    _progress.SaveLater();
}

void Tournament::ReportCalibration() {
    if (!IsCalibrated() || std::exchange(_progress->CalibrationEventSend, true)) return;
    Analytics.Send("tournaments_calibration_finish",
        {Info().Name, ModuleVersion, _progress->InitialGamesToCalibrate, _word.ScoreGroup, _word.TimeZone});
}

void Tournament::ReportFinish() {
    if (std::exchange(_progress->FinishEventSend, true)) return;
    std::string medals[2], places[2];  // first for all points, then for the best level
    if (IsCalibrated() && !_boards.empty()) {
        for (const auto& won : _word.Achievements) {
            const bool isTotal = BoardOf(won.Type) == LeaderboardType::total_score;
            medals[isTotal ? 0 : 1] = engine::NameOf(TrophyOf(won.Medal));
        }
        for (const BoardState& board : _boards) {
            const bool isTotal = board.Type == LeaderboardType::total_score;
            if (board.Player()) places[isTotal ? 0 : 1] = std::to_string(board.Player()->Place);
        }
    }
    Analytics.Send(
        "tournaments_finish", {Info().Name, ModuleVersion, medals[0], places[0], medals[1], places[1]});
}

}  // namespace tournaments
