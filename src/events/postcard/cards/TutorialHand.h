#pragma once

#include "engine/draw/CanvasGroup.h"
#include "engine/layout/Rect.h"
#include "engine/tween/Tween.h"

#include <vector>

namespace events::postcard {

/// On the tutorial's first page: a hand looks for a cell and taps it, again and again.
///
///   <TutorialHand hand="hand" cell="cell" places="from; over; cell"/>
class TutorialHand final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnEnable() override;
    void OnDisable() override { engine::Kill(_taps); }

private:
    engine::Ref<engine::CanvasGroup> _hand, _cell;   // the latter is seen while it is pressed
    std::vector<engine::Ref<engine::Rect>> _places;  // the hand's way, beside it; the last one is tapped
    engine::Tween _taps;
};

}  // namespace events::postcard
