#include "events/core/ui/RockingGift.h"

#include "engine/scene/Node.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Targets.h"

#include <algorithm>

namespace events {

void RockingGift::Fields(engine::Visitor& visit) {
    VISIT(_startAngle, _targetAngle, _delay, _duration, _cycles, _curve);
}

void RockingGift::SetStartAngle(float degrees) {
    _startAngle = degrees;
    if (!_rocking.Active()) return;
    OnDisable();
    OnEnable();
}

void RockingGift::OnEnable() {
    constexpr int mostCycles = 100;  // packages may ask for any number
    GetNode().Rotation = _startAngle;
    engine::Sequence rocking(*this);
    const auto turnTo = [&](float angle) {
        rocking.Append(engine::Rotate(GetNode(), angle, _duration).Ease(_curve));
    };
    rocking.Wait(_delay);
    float angle = _startAngle >= 0 ? -_targetAngle : _targetAngle;
    for (int i = 0; i < std::min(_cycles, mostCycles); ++i, angle = -angle) turnTo(angle);
    turnTo(_startAngle);
    _rocking = rocking.Loops(-1);
}

void RockingGift::OnDisable() {
    engine::Kill(_rocking);
    GetNode().Rotation = _startAngle;
}

}  // namespace events
