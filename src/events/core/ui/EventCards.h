#pragma once

#include "banners/cards/WidgetData.h"
#include "events/core/ui/EventFace.h"

namespace events {

/// The card after a level that invites into an event. Without `Content` there is none.
banners::WidgetData MakePromoCard(const EventFace& event, ui::Callback open);

}  // namespace events
