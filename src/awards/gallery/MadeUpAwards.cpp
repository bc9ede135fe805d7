#include "awards/gallery/MadeUpAwards.h"

#include "awards/state/AwardsManager.h"

namespace awards {

void MadeUpAwards::Sample::Fields(engine::Visitor& visit) {
    VISIT(Id, Days, Needed, Crown, Rank);
}

void MadeUpAwards::GiveTo(AwardsManager& player) const {
    for (const Sample& award : Awards) {
        player.Claim(
            award.Id, award.Needed ? AwardType::Challenge : AwardType::Event, award.Crown, award.Rank);
        if (award.Needed) player.SetCup(award.Id, award.Days, award.Needed);
    }
}

}  // namespace awards
