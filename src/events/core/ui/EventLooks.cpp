#include "events/core/ui/EventLooks.h"

#include <algorithm>

namespace events {

void EventPromo::Fields(engine::Visitor& visit) {
    VISIT(Kind, Content, GradientPoints, GradientAngle, Background);
}

void EventCard::Fields(engine::Visitor& visit) {
    VISIT(Picture, Background);
}

void EventAward::Fields(engine::Visitor& visit) {
    VISIT(Value, Id, Name, Picture);
}

void EventRewardPage::Fields(engine::Visitor& visit) {
    VISIT(RewardType, RewardPage, LocalizationKey, LocalizationKeyInProcess);
}

void EventAwards::Fields(engine::Visitor& visit) {
    VISIT(Awards, CommonRewardPages, AwardPageAdditional);
}

const EventAward* EventAwards::Find(std::uint32_t value) const {
    const auto found = std::ranges::find(Awards, value, &EventAward::Value);
    return found == Awards.end() ? nullptr : &*found;
}

const EventRewardPage* EventAwards::GetRewardPage(EventsRewardType type) const {
    const auto found = std::ranges::find(CommonRewardPages, type, &EventRewardPage::RewardType);
    return found == CommonRewardPages.end() ? nullptr : &*found;
}

}  // namespace events
