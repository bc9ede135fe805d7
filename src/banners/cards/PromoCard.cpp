#include "banners/cards/PromoCard.h"

#include "core/localization/Mirroring.h"
#include "engine/assets/Assets.h"
#include "engine/layout/Rect.h"

#include <utility>

namespace banners {

void PromoCard::Fields(engine::Visitor& visit) {
    VISIT(_title, _text, _picture, _background);
}

WidgetData PromoCard::Of(PromoCardData promo, WidgetData card) {
    if (!card.Content) card.Content = engine::Assets().Get<engine::Template>("banners/promo");
    card.FillContent = [promo = std::move(promo)](
                           engine::Node& content) { content.Get<PromoCard>()->Fill(promo); };
    return card;
}

void PromoCard::Fill(const PromoCardData& promo) {
    promo.Title.ShowIn(*_title);
    promo.Text.ShowIn(*_text);
    ShowPicture(*_picture, promo.Picture);
    if (!promo.IsPictureMirrored) _picture->GetNode().GetOrAdd<core::LocalizedRectTransform>();
    if (promo.PictureSize) engine::RectOf(_picture->GetNode()).SizeDelta = *promo.PictureSize;
    _background->SetSprite(promo.Background);
    _background->GetNode().SetActive(promo.Background != nullptr);
}

}  // namespace banners
