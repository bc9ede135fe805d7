#pragma once

#include "core/serializer/StoredForm.h"
#include "events/core/life/StartConditions.h"

#include <cstdint>
#include <span>

namespace events {

/// An event may be seen before it opens: so many of these conditions lead into it. Part of an offer.
struct GradualLaunchConfig {
    StartConditions::Conditions Conditions;
    std::uint32_t Count = 0;  // 0 counts as 1

    /// None when the bytes of an offer hold no sound one: the event isn't locked.
    static std::optional<GradualLaunchConfig> Read(std::span<const std::uint8_t> specificConfigData);
    bool IsValid() const;
};

/// How near an event is that is shown before it opens.
struct Lock {
    int Met = 0, Needed = 0;        // of its conditions
    std::optional<int> LevelsToGo;  // won ones, where they would open it
};

}  // namespace events

template <>
inline constexpr auto core::StoredForm<events::GradualLaunchConfig> = core::Record(
    {.Container = 2, .Class = 7},
    core::Stored(1, &events::GradualLaunchConfig::Conditions),
    core::Stored(2, &events::GradualLaunchConfig::Count));
