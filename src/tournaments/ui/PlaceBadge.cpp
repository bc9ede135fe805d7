#include "tournaments/ui/PlaceBadge.h"

#include "engine/text/Label.h"

#include <algorithm>
#include <string>

namespace tournaments {

void PlaceBadge::Metal::Fields(engine::Visitor& visit) {
    VISIT(Medal, Picture, Face, Lip, Digits);
}

void PlaceBadge::Fields(engine::Visitor& visit) {
    VISIT(_metals, _disc, _engraved, _plain);
}

void PlaceBadge::Show(int place, TrophyType medal) {
    const auto metal = std::ranges::find(_metals, medal, &Metal::Medal);
    const bool isWon = metal != _metals.end();
    _disc->GetNode().SetActive(isWon);
    if (_plain) _plain->GetNode().SetActive(!isWon);
    if (auto* number = (isWon ? _engraved : _plain).Get()) number->SetText(std::to_string(place));
    if (!isWon) return;
    _engraved->Get<engine::Label>()->SetColor(metal->Digits);
    if (metal->Picture) return _disc->SetSprite(metal->Picture);
    _disc->SetColor(metal->Face);
    _disc->Get<ui::Lip>()->SetColor(metal->Lip);
}

}  // namespace tournaments
