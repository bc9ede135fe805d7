#include "ui/effects/MovingObject.h"

#include "engine/tween/Targets.h"

namespace ui {

void MovingObject::Fields(engine::Visitor& visit) {
    VISIT(_delay, _time, _offset, _curve);
}

void MovingObject::OnStart() {
    engine::Rect& rect = engine::RectOf(GetNode());
    const float place = rect.Pos.Y;
    engine::MoveY(rect, place, _time).From(place + _offset).Ease(_curve).Delay(_delay).Unscaled();
}

}  // namespace ui
