#include "tournaments/records/Messages.h"

#include <algorithm>

namespace tournaments {

namespace {

template <class Record>
bool AreValid(const std::vector<Record>& records) {
    return std::ranges::all_of(records, &Record::IsValid);
}

}  // namespace

bool TournamentsResponseTournamentTrophyData::IsValid() const {
    return MaxPlace > 0 && BoardOf(Type) != LeaderboardType::None && TrophyOf(Medal) != TrophyType::None &&
           AwardResourceId != 0;
}

bool TournamentsResponseAvatarData::IsValid() const {
    return BoardOf(BoardType) != LeaderboardType::None && MinScore >= 0 && MaxPlace >= 0 && Id != 0 &&
           IsGiveType(GiveType);
}

bool TournamentsResponseTournamentInfoData::IsValid() const {
    return !Name.empty() && StartTime > 0 && StartTime < EndTime && !Trophies.empty() && AreValid(Trophies) &&
           AreValid(Avatars);
}

bool TournamentsResponseTournamentLeaderboardData::IsValid() const {
    return !Name.empty() && BestLevel >= 0 && BestSince >= 0 && Sum >= 0 && SumSince >= 0;
}

bool TournamentsResponseTournamentAchievementData::IsValid() const {
    return !Trophy.empty() && ClaimedAt > 0 && BoardOf(Type) != LeaderboardType::None &&
           TrophyOf(Medal) != TrophyType::None;
}

bool TournamentsResponseAchievementAvatarData::IsValid() const {
    return Id != 0 && BoardOf(BoardType) != LeaderboardType::None && ClaimedAt > 0 && IsGiveType(GiveType);
}

bool TournamentsResponseTournamentData::IsValid() const {
    constexpr int farthestZone = 12;
    if (Uuid.empty() || TimeZone < -farthestZone || TimeZone > farthestZone) return false;
    if (Info && !Info->IsValid()) return false;
    if (Scores.empty()) return true;
    return AreValid(Scores) &&
           std::ranges::any_of(Scores, &TournamentsResponseTournamentLeaderboardData::IsPlayer);
}

bool TournamentsResponseData::IsValid() const {
    return (!Running || Running->IsValid()) && (!Result || IsForceKill() || Result->IsValid());
}

}  // namespace tournaments
