#include "ui/effects/RotatingScript.h"

#include "engine/scene/Node.h"
#include "engine/tween/Targets.h"

namespace ui {

void RotatingScript::Fields(engine::Visitor& visit) {
    VISIT(_degreePerSecond);
}

void RotatingScript::OnEnable() {
    if (_turn.Active()) return _turn.Play();
    _turn = engine::Rotate(GetNode(), _degreePerSecond, 1, engine::Turn::Written)
                .Relative()
                .Ease(engine::Ease::Linear)
                .Loops(-1, engine::Loop::Add);
}

}  // namespace ui
