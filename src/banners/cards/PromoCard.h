#pragma once

#include "banners/cards/WidgetData.h"
#include "core/localization/LocalizedSdfTextField.h"
#include "engine/draw/Image.h"
#include "engine/draw/Sprite.h"

#include <memory>

namespace banners {

/// The texts and pictures of a promo card. Its colors are `card_plate`, `promo_card_title` and
/// `promo_card_text`, from the card's package or else from the theme. Without the last two, the card has the
/// words' colors of all cards: `card_title` and `card_text`.
struct PromoCardData {
    /// The card's picture. It is shown in its own colors on a pale plate, so white icons can't be seen. Its
    /// size is 48 by 48, or `PictureSize`.
    std::shared_ptr<const engine::Sprite> Picture = {};
    std::shared_ptr<const engine::Sprite> Background = {};  // a picture behind everything else on the card
    std::optional<engine::Vec2> PictureSize = {};
    /// Whether the picture is mirrored in languages that are written from right to left.
    bool IsPictureMirrored = false;
    CardText Title = {}, Text = {};
};

/// The content of a card that invites the player to a feature: a picture, a title and a text. The card is as
/// high as they need.
///
///     return {banners::PromoCard::Of({.Picture = …, .Title = …, .Text = …},
///         {.Id = _id, .Priority = 2, .End = _end, .Button = banners::CardButton{…, [this] { Open(); }}})};
class PromoCard final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Returns `card` with this invitation as its content. `card.Content` may be the feature's own form of
    /// it.
    static WidgetData Of(PromoCardData promo, WidgetData card);

    void Fill(const PromoCardData& promo);

private:
    engine::Ref<core::LocalizedSdfTextField> _title, _text;
    engine::Ref<engine::Image> _picture, _background;
};

}  // namespace banners
