#pragma once

#include "banners/WidgetId.h"
#include "events/core/ui/EventFace.h"

namespace events {

/// The id of an event's banner in the menu, and of its card after a level.
inline banners::QuellWidgetId WidgetIdOf(const EventFace& event) {
    constexpr std::uint32_t liveEvents = 1000;
    return {liveEvents, event.Kind->Id, event.Meta.EventId};
}

}  // namespace events
