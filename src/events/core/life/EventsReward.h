#pragma once

#include "engine/base/EnumNames.h"

#include <cstdint>
#include <string>

namespace events {

/// The kinds of rewards. Reports contain their names, balances their numbers.
enum class EventsRewardType : std::uint8_t { Hints = 1, Coins = 2, Custom = 3 };
engine::AsWritten Names(EventsRewardType);

struct EventsReward {
    EventsRewardType RewardType = EventsRewardType::Hints;
    std::uint32_t Amount = 0;
    std::string SpecificData = {};  // says more about a reward of the type Custom
};

}  // namespace events
