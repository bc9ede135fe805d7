#include "events/preparation/field/EventPreparationItemShine.h"

#include "engine/tween/Targets.h"

namespace events::preparation {

void EventPreparationItemShine::OnEnable() {
    constexpr float appears = 0.4f;
    if (!_image) return;
    _pulsation = engine::Fade(*_image, 1, appears).From(0.0f).OnComplete([this] {
        _pulsation = engine::Fade(*_image, _pulsationAlpha, _pulsationDuration).Loops(-1, engine::Loop::Yoyo);
    });
}

}  // namespace events::preparation
