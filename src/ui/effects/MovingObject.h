#pragma once

#include "engine/base/Curve.h"
#include "engine/layout/Rect.h"

namespace ui {

/// Lets its node fall into its place from above when it is first visible: a lantern, a sign.
///   <MovingObject offset="120" curve="outBack"/>
class MovingObject final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnStart() override;

private:
    float _delay = 0.3f, _time = 1;  // seconds
    float _offset = 300;             // units above its place, where it begins
    engine::Curve _curve = engine::Ease::OutCubic;
};

}  // namespace ui
