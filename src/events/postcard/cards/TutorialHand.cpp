#include "events/postcard/cards/TutorialHand.h"

#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"
#include "ui/kit/Curves.h"

namespace events::postcard {

void TutorialHand::Fields(engine::Visitor& visit) {
    VISIT(_hand, _cell, _places, _handScale);
    VISIT(_durationFadeOn, _durationMove, _durationScaleClick, _durationCellFadeOn, _durationFadeOff);
}

void TutorialHand::OnEnable() {
    const auto soft = [](engine::Tween part) { return part.Ease(ui::DefaultCurve); };
    engine::Node& hand = _hand->GetNode();
    engine::Rect& rect = engine::RectOf(hand);
    engine::Sequence taps(*this);
    taps.Call([this, &rect] {
        if (!_places.empty()) rect.Pos = _places.front()->Pos;
        _hand->Alpha = _cell->Alpha = 0;
    });
    taps.Append(soft(engine::Fade(*_hand, 1, _durationFadeOn)));
    for (std::size_t i = 1; i < _places.size(); ++i) {
        taps.Append(soft(engine::Move(rect, _places[i]->Pos, _durationMove)));
    }
    taps.Append(soft(engine::Scale(hand, _handScale, _durationScaleClick)))
        .Join(soft(engine::Fade(*_cell, 1, _durationCellFadeOn)));
    taps.Append(soft(engine::Scale(hand, 1, _durationScaleClick)))
        .Join(soft(engine::Fade(*_cell, 0, _durationFadeOff)));
    taps.Append(soft(engine::Fade(*_hand, 0, _durationFadeOff)));
    taps.Loops(-1);
    _taps = taps;
}

}  // namespace events::postcard
