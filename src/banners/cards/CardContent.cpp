#include "banners/cards/CardContent.h"

#include "banners/cards/Card.h"

namespace banners {

void CardContent::SetButton(const CardText& text, bool canTap) {
    if (auto* card = GetNode().InParents<Card>()) card->SetButton(text, canTap);
}

}  // namespace banners
