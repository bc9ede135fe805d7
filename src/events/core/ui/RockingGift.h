#pragma once

#include "engine/base/Curve.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace events {

/// Rocks the picture of a closed gift now and then, so that the player wonders what is in it.
class RockingGift final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    /// Sets the angle at which the gift rests. A running animation starts again.
    void SetStartAngle(float degrees);

    void OnEnable() override;
    void OnDisable() override;

private:
    float _startAngle = 9, _targetAngle = 8;  // degrees; the gift swings as far to the left as to the right
    float _delay = 3, _duration = 0.1f;       // seconds before the swings, and for one of them
    int _cycles = 6;                          // the number of swings, without the way back
    engine::Curve _curve = engine::Ease::InOutSine;
    engine::Tween _rocking;
};

}  // namespace events
