#include "dailychallenge/state/MonthCups.h"

#include "awards/server/AwardPictures.h"
#include "awards/state/AwardsManager.h"
#include "core/container/ProjectContext.h"
#include "dailychallenge/server/DailyPacks.h"
#include "dailychallenge/state/DailyProgress.h"
#include "dailychallenge/state/Dates.h"

namespace dailychallenge {

MonthCups::MonthCups(DailyProgress& progress, DailyPacks& packs) : _progress(progress), _packs(packs) {
    progress.Changed.Add(*this, &MonthCups::Tell);
    packs.Changed.Add(*this, &MonthCups::TellAll);
    core::AllContexts().AddCallback<awards::AwardsManager>(
        *this,
        [this](awards::AwardsManager& manager) {
            _awards = manager;
            TellAll();
        },
        core::Readiness::Bound);
}

void MonthCups::TellAll() {
    for (engine::Date month = _progress.FirstMonth(); month <= Today(); month = month.AddMonths(1))
        Tell(month);
    FetchPicture(Today());
}

/// Downloads a newer picture than the game ships, so that it is there when the month's page opens.
void MonthCups::FetchPicture(engine::Date month) const {
    auto* pictures = core::ProjectContext::TryGetInstance<awards::AwardPictures>();
    const std::uint32_t cup = _packs.CupOf(month);
    if (!pictures || cup == 0) return;
    pictures->Cache(cup, awards::AwardResourceType::Thumbnail);
    pictures->Cache(cup, awards::AwardResourceType::Fullscreen);
}

void MonthCups::Tell(engine::Date month) {
    const std::uint32_t cup = _packs.CupOf(month);
    if (cup == 0 || !_awards) return;
    _awards->Claim(cup, awards::AwardType::Challenge);
    _awards->SetCup(cup, _progress.DoneDays(month), DaysIn(month));
}

}  // namespace dailychallenge
