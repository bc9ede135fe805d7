#pragma once

#include "engine/data/Fields.h"

#include <compare>
#include <cstdint>
#include <string>

namespace banners {

/// The id of a banner or card: the family of features (tournaments have 1, live events 1000), the feature in
/// this family, and its item, such as the number of an event.
struct QuellWidgetId {
    void Fields(engine::Visitor& visit);

    std::uint32_t SystemId = 0;
    std::uint32_t SubsystemId = 0;
    std::uint32_t ItemId = 0;

    auto operator<=>(const QuellWidgetId&) const = default;
};

/// Writes the id as "[1.2.3]", for the log.
std::string StringLogValue(const QuellWidgetId& id);

}  // namespace banners
