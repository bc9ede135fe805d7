#include "awards/AwardsSettings.h"

#include <algorithm>

namespace awards {

void CrownSettings::Fields(engine::Visitor& visit) {
    VISIT(CrownType, CrownSprite, RankColor);
}

void AwardsManagerSettings::Fields(engine::Visitor& visit) {
    VISIT(Options, EnabledSwipes, ShowProgressOnZero, ShowNewAwardsBadges, AwardsServer, ProfileServer);
    VISIT(AsksOnlyForNews, Crowns);
}

const CrownSettings* AwardsManagerSettings::FindCrown(MedalSubType type) const {
    const auto found = std::ranges::find(Crowns, type, &CrownSettings::CrownType);
    return found == Crowns.end() ? nullptr : &*found;
}

}  // namespace awards
