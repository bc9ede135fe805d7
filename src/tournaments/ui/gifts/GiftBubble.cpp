#include "tournaments/ui/gifts/GiftBubble.h"

#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"

#include <algorithm>

namespace tournaments {

namespace {

// Distances of the bubble and its parts, in units.
constexpr float BesideBoth = 15, BesideOne = 12;
constexpr float AboveGift = 70, LeftOfGift = 34;  // from the gift to the middle of the bubble
constexpr float FromEdge = 8;                     // from the bubble to the screen's edge
constexpr float TipFromCorner = 26;
constexpr float Way = 8;  // the bubble moves up by this way while it appears

}  // namespace

void GiftBubble::Fields(engine::Visitor& visit) {
    VISIT(_card, _tip, _group, _avatar, _medalPlace, _medal);
}

void GiftBubble::Show(const PlayerRowState& place) {
    const bool hasMedal = place.Award != 0;
    _avatar->Show(place.Gift);
    _medalPlace->SetActive(hasMedal);
    if (hasMedal) _medal->Show(place.Award);
    _card->Padding.Left = _card->Padding.Right = hasMedal ? BesideBoth : BesideOne;
    GetNode().SetActive(true);
    Rise(true);
}

void GiftBubble::Hide() {
    Rise(false);
}

void GiftBubble::Rise(bool isShown) {
    constexpr float seconds = 0.3f;
    constexpr engine::Curve pastItsPlace(0.23f, 1.56f, 0.57f, 1.24f);
    engine::Kill(_rise);
    _rise = engine::Sequence(*this)
                .Append(engine::Fade(*_group, isShown ? 1 : 0, seconds)
                            .Ease(isShown ? engine::Ease::OutBack : engine::Ease::OutCubic))
                .Join(engine::To(*this, &GiftBubble::_risen, isShown ? 1 : 0, seconds).Ease(pastItsPlace))
                .OnComplete([this, isShown] { GetNode().SetActive(isShown); });
}

void GiftBubble::PointAt(engine::Vec2 gift) {
    engine::Rect& card = *_card->Get<engine::Rect>();
    const engine::Box room = engine::RectOf(*GetNode().Parent()).Box();
    const float half = card.Width() / 2;
    const float wished = gift.X - (_medalPlace->Active() ? LeftOfGift : 0);
    const float x = std::clamp(wished, room.Min().X + FromEdge + half, room.Max().X - FromEdge - half);
    GetNode().SetPosition({x, gift.Y + AboveGift - Way * (1 - _risen)});
    const float aside = std::max(half - TipFromCorner, 0.0f);  // the card gets its width a frame later
    _tip->Pos.X = std::clamp(gift.X - x, -aside, aside);
}

}  // namespace tournaments
