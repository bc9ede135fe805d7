#pragma once

#include "engine/base/Curve.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace ui {

/// The hand of a clock. It jumps by a quarter turn each second. Its template is kit/clock.
class DynamicTimer final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnEnable() override;
    void OnDisable() override { engine::Kill(_animationSequence); }

private:
    engine::Ref<engine::Node> _arrowDynamic;
    float _quarterDuration = 0.3f;  // seconds for a quarter turn of the hand
    float _quarterDelay = 0.7f;
    engine::Curve _quarterEase = engine::Ease::OutSine;
    bool _isIndependentUpdate = true;  // the hand also moves while the game is paused
    engine::Tween _animationSequence;
};

}  // namespace ui
