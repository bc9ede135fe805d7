#include "events/core/ui/EventCards.h"

#include "banners/cards/PromoCard.h"
#include "events/core/ui/EventLooks.h"
#include "events/core/ui/WidgetIds.h"

#include <utility>

namespace events {

banners::WidgetData MakePromoCard(const EventFace& event, ui::Callback open) {
    banners::WidgetData card{.Id = CardIdOf(event), .Feature = event.Content->Feature(), .End = event.End};
    const auto look = event.Get<EventCard>("card");
    if (!look) return card;
    const auto& [text, button, isMirrored] = event.Kind->Words.Card;
    card.Button = {event.Key(button), std::move(open)};
    return banners::PromoCard::Of({.Picture = look->Picture,
                                      .Background = look->Background,
                                      .IsPictureMirrored = isMirrored,
                                      .Title = event.Key("title"),
                                      .Text = event.Key(text)},
        std::move(card));
}

}  // namespace events
