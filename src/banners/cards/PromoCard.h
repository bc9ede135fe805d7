#pragma once

#include "banners/cards/WidgetData.h"
#include "core/localization/LocalizedSdfTextField.h"
#include "engine/data/Keys.h"
#include "engine/draw/Image.h"
#include "engine/draw/Sprite.h"

#include <memory>
#include <string>
#include <vector>

namespace banners {

/// What a promo says. Its colors are those of the card's package, else the theme's: `card_plate`,
/// `card_title`, `card_text`.
struct PromoCardData {
    /// On a pale plate of 48 by 48, or as `PictureSize` says, in its own colors: white icons can't be seen.
    std::shared_ptr<const engine::Sprite> Picture = {};
    std::shared_ptr<const engine::Sprite> Background = {};  // behind all of it
    std::optional<engine::Vec2> PictureSize = {};
    /// In languages that are read from the right.
    bool IsPictureMirrored = false;
    engine::TextKey TitleKey = {};
    engine::TextKey TextKey = {};
    std::vector<std::string> TextValues = {};
};

/// The content of a card that invites the player in: picture, title and a line, which make it as high as they
/// need.
///
///     return {banners::PromoCard::Of({.Picture = …, .TitleKey = …, .TextKey = …},
///         {.Id = _id, .Priority = 2, .End = _end, .Button = banners::CardButton{…, [this] { Open(); }}})};
class PromoCard final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// The card with this content.
    static WidgetData Of(PromoCardData promo, WidgetData card);

    void Fill(const PromoCardData& promo);

private:
    engine::Ref<core::LocalizedSdfTextField> _title, _text;
    engine::Ref<engine::Image> _picture, _background;
};

}  // namespace banners
