#pragma once

#include "banners/cards/WidgetData.h"
#include "events/core/ui/EventFace.h"

namespace events {

/// The card after a level that invites the player to an event. Without `Content` there is no card.
banners::WidgetData MakePromoCard(const EventFace& event, ui::Callback open);

}  // namespace events
