#include "events/core/ui/EventCards.h"

#include "banners/cards/PromoCard.h"
#include "events/core/ui/EventLooks.h"
#include "events/core/ui/WidgetIds.h"

#include <algorithm>
#include <utility>

namespace events {

namespace {

constexpr struct {
    std::string_view Kind;  // none: all others
    std::string_view Text, Button;
    bool IsMirrored;  // its picture, in languages that are read from the right
} words[] = {
    {"holiday", "promo_widget_description_2", "widget_button_text", true},
    {{}, "promo_widget_text", "to_event", false},
};

}  // namespace

banners::WidgetData MakePromoCard(const EventFace& event, ui::Callback open) {
    banners::WidgetData card{.Id = WidgetIdOf(event), .Feature = event.Content->Feature(), .End = event.End};
    const auto look = event.Get<EventCard>("card");
    if (!look) return card;
    const auto& [kind, text, button, isMirrored] = *std::ranges::find_if(
        words, [&](const auto& row) { return row.Kind.empty() || row.Kind == event.Kind->Name; });
    card.Button = {event.Key(button), std::move(open)};
    return banners::PromoCard::Of({.Picture = look->Picture,
                                      .Background = look->Background,
                                      .IsPictureMirrored = isMirrored,
                                      .TitleKey = event.Key("title"),
                                      .TextKey = event.Key(text)},
        std::move(card));
}

}  // namespace events
