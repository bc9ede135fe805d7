#include "events/core/life/EventGifts.h"

#include "awards/server/AwardPictures.h"
#include "awards/state/AwardsManager.h"
#include "core/container/ProjectContext.h"
#include "core/storage/Deed.h"
#include "events/core/life/EventTime.h"
#include "events/core/life/EventsHost.h"
#include "events/core/life/LiveEvent.h"
#include "gameplay/records/GameProfileManager.h"
#include "services/avatars/PlayerAvatars.h"

#include <algorithm>

namespace events {

using core::ProjectContext;

namespace {

template <class T>
std::uint32_t IdOf(const std::vector<T>& offered, std::uint32_t T::*id, std::uint32_t value) {
    const auto found = std::ranges::find(offered, value, &T::Value);
    return found == offered.end() ? 0 : (*found).*id;
}

}  // namespace

void EventGifts::FetchPictures() const {
    auto* pictures = ProjectContext::TryGetInstance<awards::AwardPictures>();
    if (!pictures) return;
    for (const MasterConfigEventAward& award : _event.Offer().Awards) pictures->Cache(award.AwardId);
}

std::uint32_t EventGifts::AwardOf(std::uint32_t value) const {
    return IdOf(_event.Offer().Awards, &MasterConfigEventAward::AwardId, value);
}

std::uint32_t EventGifts::AvatarOf(std::uint32_t value) const {
    return IdOf(_event.Offer().Avatars, &MasterConfigEventAvatar::AvatarId, value);
}

void EventGifts::Claim(std::optional<std::uint32_t> award,
    const std::vector<EventsReward>& rewards,
    std::optional<std::uint32_t> avatar) const {
    const core::Deed all(_host.Storage);
    if (auto* awards = ProjectContext::GetInstance<awards::AwardsManager>(); awards && award) {
        awards->Claim(*award, awards::AwardType::Event);
    }
    if (auto* avatars = ProjectContext::GetInstance<services::PlayerAvatars>(); avatars && avatar) {
        avatars->Claim(*avatar, _event.Meta().AnalyticsId);
    }
    for (const EventsReward& reward : rewards) {
        if (reward.RewardType == EventsRewardType::Hints) {
            _host.Profile.SetHintsCount(_host.Profile.HintsCount() + reward.Amount);
        }
    }
    std::string claimed;
    const auto add = [&](std::string_view what, std::uint32_t count) {
        if (!claimed.empty()) claimed += ',';
        claimed += std::string(what) + ':' + std::to_string(count);
    };
    if (award) add("award", *award);
    for (const EventsReward& reward : rewards) add(engine::NameOf(reward.RewardType), reward.Amount);
    if (avatar) add("avatar", *avatar);
    if (!claimed.empty()) _event.Meta().Send("lo_reward_claim", {SecondsSince(_event.StartDate()), claimed});
}

}  // namespace events
