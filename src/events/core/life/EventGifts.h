#pragma once

#include "events/core/config/MasterConfig.h"
#include "events/core/life/EventsReward.h"

#include <optional>
#include <vector>

namespace events {

class LiveEvent;

/// Gives the player what they have won in an event, within the open `core::Deed`, and reports it. `award` is
/// an id in the awards' catalog.
void ClaimGifts(const LiveEvent& event,
    std::optional<std::uint32_t> award,
    const std::vector<EventsReward>& rewards = {});
/// Gives the player hints. Returns false for all other rewards, because this game has none.
bool GiveHints(const EventsReward& reward);
/// Downloads the pictures of these awards, so that their shelf can show them without a network.
void FetchPictures(const std::vector<MasterConfigEventAward>& awards);

}  // namespace events
