#include "awards/AwardsSettings.h"

#include "awards/server/AwardBook.h"

#include <algorithm>

namespace awards {

void CrownSettings::Fields(CrownSettings& self, engine::Visitor& visit) {
    visit("crownType", self.CrownType);
    visit("medal", self.Medal);
    visit("crownSprite", self.CrownSprite);
    visit("rankColor", self.RankColor);
}

void AwardsManagerSettings::Fields(AwardsManagerSettings& self, engine::Visitor& visit) {
    visit("options", self.Options);
    visit("enabledSwipes", self.EnabledSwipes);
    visit("showProgressOnZero", self.ShowProgressOnZero);
    visit("showNewAwardsBadges", self.ShowNewAwardsBadges);
    visit("awardsServer", self.AwardsServer);
    visit("profileServer", self.ProfileServer);
    visit("book", self.Book);
    visit("crowns", self.Crowns);
}

const CrownSettings* AwardsManagerSettings::FindCrown(MedalSubType type) const {
    const auto found = std::ranges::find(Crowns, type, &CrownSettings::CrownType);
    return found == Crowns.end() ? nullptr : &*found;
}

}  // namespace awards
