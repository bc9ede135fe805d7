#include "ui/popups/LoaderRotationAnimation.h"

#include "engine/scene/Node.h"
#include "engine/tween/Targets.h"

namespace ui {

void LoaderRotationAnimation::Fields(engine::Visitor& visit) {
    VISIT(_cycleTime);
}

void LoaderRotationAnimation::OnEnable() {
    engine::Kill(_sequence);
    GetNode().Rotation = 0;
    _sequence = engine::Rotate(GetNode(), -360, _cycleTime, engine::Turn::Written)
                    .Ease(engine::Ease::Linear)
                    .Loops(-1)
                    .Unscaled();
}

}  // namespace ui
