#include "tournaments/ui/PlaceBadge.h"

#include "engine/text/Label.h"

#include <algorithm>
#include <string>

namespace tournaments {

void PlaceBadge::Metal::Fields(engine::Visitor& visit) {
    VISIT(Medal, Face, Lip, Digits);
}

void PlaceBadge::Fields(engine::Visitor& visit) {
    VISIT(_metals, _disc, _engraved, _plain);
}

void PlaceBadge::Show(int place, TrophyType medal) {
    const auto metal = std::ranges::find(_metals, medal, &Metal::Medal);
    const bool isWon = metal != _metals.end();
    _disc->GetNode().SetActive(isWon);
    _plain->GetNode().SetActive(!isWon);
    (isWon ? _engraved : _plain)->SetText(std::to_string(place));
    if (!isWon) return;
    _engraved->Get<engine::Label>()->SetColor(metal->Digits);
    _disc->SetColor(metal->Face);
    if (auto* lip = _disc->Get<ui::Lip>()) lip->SetColor(metal->Lip);
}

}  // namespace tournaments
