#pragma once

#include "core/serializer/StoredForm.h"
#include "events/core/life/StartConditions.h"

#include <cstdint>
#include <span>

namespace events {

/// Conditions for opening an event that the player can already see. Part of an offer.
struct GradualLaunchConfig {
    StartConditions::Conditions Conditions;
    std::uint32_t Count = 0;  // how many conditions must be met; 0 counts as 1

    /// Reads the conditions from an offer. None if it has no valid ones: then the event isn't locked.
    static std::optional<GradualLaunchConfig> Read(std::span<const std::uint8_t> specificConfigData);
    bool IsValid() const;
};

}  // namespace events

template <>
inline constexpr auto core::StoredForm<events::GradualLaunchConfig> = core::Record(
    {.Container = 2, .Class = 7},
    core::Stored(1, &events::GradualLaunchConfig::Conditions),
    core::Stored(2, &events::GradualLaunchConfig::Count));
