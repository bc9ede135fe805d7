#pragma once

#include "events/core/config/MasterConfig.h"
#include "events/core/life/EventsReward.h"

#include <optional>
#include <vector>

namespace events {

class LiveEvent;

/// Gives what a player has won in an event, within the present `core::Deed`, and reports it. Award and avatar
/// are those of the catalog.
void ClaimGifts(const LiveEvent& event,
    std::optional<std::uint32_t> award,
    const std::vector<EventsReward>& rewards = {},
    std::optional<std::uint32_t> avatar = {});
/// Awards are seen on their shelf without a network, too.
void FetchPictures(const std::vector<MasterConfigEventAward>& awards);

}  // namespace events
