#include "awards/gallery/MadeUpAwards.h"

#include "awards/state/AwardsManager.h"

namespace awards {

void MadeUpAwards::Sample::Fields(Sample& self, engine::Visitor& visit) {
    visit("id", self.Id);
    visit("days", self.Days);
    visit("needed", self.Needed);
    visit("crown", self.Crown);
    visit("rank", self.Rank);
}

void MadeUpAwards::GiveTo(AwardsManager& player) const {
    for (const Sample& award : Awards) {
        player.Claim(
            award.Id, award.Needed ? AwardType::Challenge : AwardType::Event, award.Crown, award.Rank);
        if (award.Needed) player.SetCup(award.Id, award.Days, award.Needed);
    }
}

}  // namespace awards
