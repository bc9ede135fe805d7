#pragma once

#include "banners/WidgetId.h"
#include "events/core/ui/EventFace.h"

namespace events {

/// The ids of an event's banner in the menu, and of its card after a level.
inline banners::QuellWidgetId BannerIdOf(const EventFace& event) {
    return {event.BannerSystemId, event.Kind->Id, event.Meta.EventId};
}
inline banners::QuellWidgetId CardIdOf(const EventFace& event) {
    return {event.SystemId, event.Kind->Id, event.Meta.EventId};
}

}  // namespace events
