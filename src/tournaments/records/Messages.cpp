#include "tournaments/records/Messages.h"

#include <algorithm>
#include <cstdlib>

namespace tournaments {

namespace {

constexpr auto isValid = [](const auto& record) { return record.IsValid(); };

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
    return !Name.empty() && StartTime > 0 && StartTime < EndTime && !Trophies.empty() &&
           std::ranges::all_of(Trophies, isValid) && std::ranges::all_of(Avatars, isValid);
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
    return std::ranges::all_of(Scores, isValid) &&
           std::ranges::any_of(Scores, &TournamentsResponseTournamentLeaderboardData::IsPlayer);
}

}  // namespace tournaments
