#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/layout/Rect.h"
#include "engine/tween/Tween.h"

#include <vector>

namespace events::postcard {

/// A hand on the tutorial's first page that moves to a cell and taps it, again and again.
///
///   <TutorialHand hand="hand" cell="cell" places="from; over; cell"/>
class TutorialHand final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnEnable() override;
    void OnDisable() override { engine::Kill(_taps); }

private:
    engine::Ref<engine::CanvasGroup> _hand, _cell;  // the cell is visible only while the hand presses it
    // The hand moves along these places, and taps at the last one.
    std::vector<engine::Ref<engine::Rect>> _places;
    float _handScale = 0.825f;  // the hand's size while it presses
    // Seconds: the hand appears, moves to the next place, presses, and disappears.
    float _durationFadeOn = 0.3f, _durationMove = 0.5f, _durationScaleClick = 0.3f, _durationFadeOff = 0.3f;
    float _durationCellFadeOn = 0.3f;
    engine::Tween _taps;
};

}  // namespace events::postcard
