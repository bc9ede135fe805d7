#pragma once

#include "events/core/config/EventsSettings.h"
#include "events/core/life/EventGifts.h"

#include <cstdint>
#include <functional>
#include <optional>

namespace events {

/// What live events ask the game about its player. The defaults are this game's answers. Other builds replace
/// them in EventsSetup. `eventTypeId` is the number of a kind of events, see EventTypeInfo.
struct EventsAdapter {
    /// The player's segment. It chooses one of the balances in an event's package, and stays the same until
    /// the event ends.
    std::function<std::int32_t(std::uint32_t eventTypeId, const EventKindSettings& kind)>
        GetSegmentationParameter = [](std::uint32_t, const EventKindSettings& kind) { return kind.Segment; };
    /// The game's variant, which chooses a balance, too. See `ActiveVariantsChanged` in EventsController.
    std::function<std::uint32_t(std::uint32_t eventTypeId, const EventKindSettings& kind)> GetActiveVariant =
        [](std::uint32_t, const EventKindSettings& kind) { return kind.Variant; };

    /// The present count of a condition that isn't an EventConditionType. Such conditions can open a locked
    /// event. None: the game doesn't know this condition. See `ConditionCountChanged` in EventsController.
    std::function<std::optional<std::uint32_t>(std::uint32_t conditionId)> GetConditionCount =
        [](std::uint32_t) { return std::nullopt; };

    /// Whether the popup after a level may show rewards of this type.
    std::function<bool(EventsRewardType rewardType)> CanShowReward = [](EventsRewardType rewardType) {
        return rewardType == EventsRewardType::Hints;
    };
    /// Gives the player a reward, within the open `core::Deed`. Returns false if the game has no such
    /// rewards.
    std::function<bool(const EventsReward& reward)> ClaimReward = GiveHints;
};

}  // namespace events
