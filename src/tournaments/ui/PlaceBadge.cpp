#include "tournaments/ui/PlaceBadge.h"

#include "engine/text/Label.h"

#include <algorithm>
#include <string>

namespace tournaments {

void PlaceBadge::Metal::Fields(Metal& self, engine::Visitor& visit) {
    visit("medal", self.Medal);
    visit("picture", self.Picture);
    visit("face", self.Face);
    visit("lip", self.Lip);
    visit("digits", self.Digits);
}

void PlaceBadge::Fields(PlaceBadge& self, engine::Visitor& visit) {
    visit("metals", self._metals);
    visit("disc", self._disc);
    visit("engraved", self._engraved);
    visit("plain", self._plain);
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
