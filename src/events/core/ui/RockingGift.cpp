#include "events/core/ui/RockingGift.h"

#include "engine/scene/Node.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"

namespace events {

void RockingGift::OnEnable() {
    constexpr float rests = 3, swing = 0.1f, degrees = 8;  // seconds
    engine::Sequence rocking(*this);
    rocking.Wait(rests);
    for (const float angle : {-degrees, degrees, -degrees, degrees, -degrees, degrees, 0.0f}) {
        rocking.Append(engine::Rotate(GetNode(), angle, swing).Ease(engine::Ease::InOutSine));
    }
    _rocking = rocking.Loops(-1);
}

void RockingGift::OnDisable() {
    engine::Kill(_rocking);
    GetNode().Rotation = 0;
}

}  // namespace events
