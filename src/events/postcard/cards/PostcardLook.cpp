#include "events/postcard/cards/PostcardLook.h"

#include "engine/assets/Assets.h"

#include <algorithm>

namespace events::postcard {

void CellColors::Fields(engine::Visitor& visit) {
    VISIT(Difficulty, Tile, Lip, Mark, Ring);
}

void CellBackground::Fields(engine::Visitor& visit) {
    VISIT(BackgroundId, Template);
}

void CardLook::Fields(engine::Visitor& visit) {
    VISIT(Picture, Stamp, Done);
}

void PostcardLook::Fields(engine::Visitor& visit) {
    VISIT(Cards, Cell, MarkNext, MarkWon, Locked, Difficulties, Selected, Backgrounds, Layout);
    VISIT(IconUnlockedScale, IconInProgressScale, SelectedAnimationScale, SelectedAnimationDuration);
    VISIT(FadesNeighbours, FadesCounters, CardSpacePhone, CardSpaceTablet, KeyGoNext, KeyCurrent, KeyGoBack);
}

const CellColors& PostcardLook::ColorsOf(std::uint32_t difficulty) const {
    static const CellColors usual;
    if (Difficulties.empty()) return usual;
    const auto own =
        std::ranges::find(Difficulties, static_cast<std::int32_t>(difficulty), &CellColors::Difficulty);
    return own == Difficulties.end() ? Difficulties.back() : *own;
}

}  // namespace events::postcard
