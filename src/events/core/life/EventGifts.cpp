#include "events/core/life/EventGifts.h"

#include "awards/server/AwardPictures.h"
#include "awards/state/AwardsManager.h"
#include "core/container/ProjectContext.h"
#include "core/storage/Deed.h"
#include "core/storage/LocalStorage.h"
#include "events/core/life/EventTime.h"
#include "events/core/life/EventsAdapter.h"
#include "events/core/life/LiveEvent.h"
#include "gameplay/records/GameProfileManager.h"

namespace events {

using core::ProjectContext;

void FetchPictures(const std::vector<MasterConfigEventAward>& awards) {
    auto* pictures = ProjectContext::TryGetInstance<awards::AwardPictures>();
    if (!pictures) return;
    for (const MasterConfigEventAward& award : awards) pictures->Cache(award.AwardId);
}

bool GiveHints(const EventsReward& reward) {
    if (reward.RewardType != EventsRewardType::Hints) return false;
    ProjectContext::GetInstance<gameplay::GameProfileManager>()->AddHints(reward.Amount);
    return true;
}

void ClaimGifts(
    const LiveEvent& event, std::optional<std::uint32_t> award, const std::vector<EventsReward>& rewards) {
    const core::Deed all(*ProjectContext::GetInstance<core::LocalStorage>());
    if (auto* awards = ProjectContext::GetInstance<awards::AwardsManager>(); awards && award) {
        awards->Claim(*award, awards::AwardType::Event);
    }
    std::string claimed;
    const auto add = [&](std::string_view what, std::uint32_t count) {
        if (!claimed.empty()) claimed += ',';
        claimed += std::string(what) + ':' + std::to_string(count);
    };
    if (award) add("award", *award);
    for (const EventsReward& reward : rewards) {
        const auto type = engine::NameOf(reward.RewardType);
        if (event.Game().ClaimReward(reward)) {
            add(type, reward.Amount);
        } else {
            event.Meta().Failures().Report(
                "packages", "invalid_value", "rewards", "the game has no " + std::string(type));
        }
    }
    if (!claimed.empty()) event.Meta().Send("lo_reward_claim", {SecondsSince(event.StartDate()), claimed});
}

}  // namespace events
