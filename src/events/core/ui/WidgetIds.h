#pragma once

#include "banners/WidgetId.h"
#include "events/core/ui/EventFace.h"

namespace events {

/// By which menu and win screen know an event's banner and card.
inline banners::QuellWidgetId WidgetIdOf(const EventFace& event) {
    constexpr std::uint32_t liveEvents = 1000;
    return {liveEvents, event.Kind->Id, event.Meta.EventId};
}

}  // namespace events
