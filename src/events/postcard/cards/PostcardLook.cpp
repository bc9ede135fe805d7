#include "events/postcard/cards/PostcardLook.h"

#include "engine/assets/Assets.h"

#include <algorithm>

namespace events::postcard {

void CellColors::Fields(CellColors& self, engine::Visitor& visit) {
    visit("difficulty", self.Difficulty);
    visit("tile", self.Tile);
    visit("lip", self.Lip);
    visit("mark", self.Mark);
    visit("ring", self.Ring);
}

void CellBackground::Fields(CellBackground& self, engine::Visitor& visit) {
    visit("backgroundId", self.BackgroundId);
    visit("template", self.Template);
}

void CardLook::Fields(CardLook& self, engine::Visitor& visit) {
    visit("picture", self.Picture);
    visit("stamp", self.Stamp);
    visit("done", self.Done);
}

void PostcardLook::Fields(PostcardLook& self, engine::Visitor& visit) {
    visit("cards", self.Cards);
    visit("cell", self.Cell);
    visit("markNext", self.MarkNext);
    visit("markWon", self.MarkWon);
    visit("locked", self.Locked);
    visit("difficulties", self.Difficulties);
    visit("selected", self.Selected);
    visit("backgrounds", self.Backgrounds);
    visit("fadesNeighbours", self.FadesNeighbours);
    visit("layout", self.Layout);
}

const CellColors& PostcardLook::ColorsOf(std::uint32_t difficulty) const {
    static const CellColors usual;
    if (Difficulties.empty()) return usual;
    const auto own =
        std::ranges::find(Difficulties, static_cast<std::int32_t>(difficulty), &CellColors::Difficulty);
    return own == Difficulties.end() ? Difficulties.back() : *own;
}

}  // namespace events::postcard
