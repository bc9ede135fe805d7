#include "ui/kit/DynamicTimer.h"

#include "engine/scene/Node.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"

namespace ui {

void DynamicTimer::Fields(engine::Visitor& visit) {
    VISIT(_arrowDynamic, _quarterDuration, _quarterDelay, _quarterEase, _isIndependentUpdate);
}

void DynamicTimer::OnEnable() {
    engine::Kill(_animationSequence);
    _arrowDynamic->Rotation = 0;
    engine::Sequence turn(*this);
    for (const float angle : {-90, -180, -270, 0}) {
        turn.Wait(_quarterDelay)
            .Append(engine::Rotate(*_arrowDynamic, angle, _quarterDuration).Ease(_quarterEase));
    }
    turn.Loops(-1);
    if (_isIndependentUpdate) turn.Unscaled();
    _animationSequence = turn;
}

}  // namespace ui
