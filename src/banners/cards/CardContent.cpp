#include "banners/cards/CardContent.h"

#include "banners/cards/Card.h"

namespace banners {

void CardContent::SetButton(const engine::TextKey& textKey, bool canTap) {
    if (auto* card = GetNode().InParents<Card>()) card->SetButton(textKey, canTap);
}

}  // namespace banners
