#pragma once

#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace ui {

/// Turns its node all the time. Each time it is switched on, it goes on from where it stopped.
///   <RotatingScript degreePerSecond="-30"/>
class RotatingScript final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnEnable() override;
    void OnDisable() override { _turn.Pause(); }

private:
    float _degreePerSecond = 0;  // counter-clockwise; negative: clockwise
    engine::Tween _turn;
};

}  // namespace ui
