#pragma once

#include "engine/data/Fields.h"

#include <compare>
#include <cstdint>
#include <string>

namespace banners {

/// Which banner or card: the family of features (tournaments have 1, live events 1000), the feature in it,
/// and its item, such as an event's number.
struct QuellWidgetId {
    void Fields(engine::Visitor& visit);

    std::uint32_t SystemId = 0;
    std::uint32_t SubsystemId = 0;
    std::uint32_t ItemId = 0;

    auto operator<=>(const QuellWidgetId&) const = default;
};

/// "[1.2.3]", for the log.
std::string StringLogValue(const QuellWidgetId& id);

}  // namespace banners
