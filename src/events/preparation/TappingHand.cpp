#include "events/preparation/TappingHand.h"

#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"

namespace events::preparation {

void TappingHand::Start(float delay) {
    constexpr float moves = 0.3f, rests = 2, pressed = 0.8f;
    constexpr engine::Vec2 from{26, -24};
    if (_taps.Active()) return;
    GetNode().SetActive(true);
    _image->Color.A = 0;
    engine::Node& hand = _image->GetNode();
    engine::Rect& rect = engine::RectOf(hand);
    hand.Scale = {1, 1};  // the hand may have been stopped while it was pressing
    _taps = engine::Sequence(*this)
                .Wait(delay)
                .Append(engine::Move(rect, {}, moves).FromAtStart(from))
                .Join(engine::Fade(*_image, 1, moves))
                .Append(engine::Scale(hand, pressed, moves))
                .Append(engine::Scale(hand, 1, moves))
                .Append(engine::Fade(*_image, 0, moves))
                .Wait(rests)
                .Loops(-1);
}

void TappingHand::Stop() {
    engine::Kill(_taps);
    GetNode().SetActive(false);
}

}  // namespace events::preparation
