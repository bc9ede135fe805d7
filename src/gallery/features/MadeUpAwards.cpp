#include "gallery/features/MadeUpAwards.h"

#include "awards/state/AwardsManager.h"

namespace gallery {

void MadeUpAwards::Sample::Fields(engine::Visitor& visit) {
    VISIT(Id, Days, Needed, Crown, Rank);
}

void MadeUpAwards::GiveTo(awards::AwardsManager& player) const {
    for (const Sample& award : Awards) {
        player.Claim(award.Id,
            award.Needed ? awards::AwardType::Challenge : awards::AwardType::Event,
            award.Crown,
            award.Rank);
        if (award.Needed) player.SetCup(award.Id, award.Days, award.Needed);
    }
}

}  // namespace gallery
