#pragma once

#include "engine/base/Curve.h"
#include "engine/layout/Rect.h"

namespace ui {

/// Lets its node fall into its place from above when the node is first visible, for example a lantern.
///   <MovingObject offset="120" curve="outBack"/>
class MovingObject final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnStart() override;

private:
    float _delay = 0.3f, _time = 1;  // seconds before the fall, and for the fall
    float _offset = 300;             // the fall begins this many units above the node's place
    engine::Curve _curve = engine::Ease::OutCubic;
};

}  // namespace ui
