#pragma once

#include "engine/draw/Image.h"
#include "engine/tween/Tween.h"

namespace events::preparation {

/// A shine over a thing: its picture appears, then grows paler and brighter again and again.
///
///   <Image sprite="art/shine.svg"/><EventPreparationItemShine image="." pulsationAlpha="0.3"/>
class EventPreparationItemShine final : public engine::Component {
public:
    void Fields(engine::Visitor& visit) { VISIT(_image, _pulsationDuration, _pulsationAlpha); }

    void OnEnable() override;
    void OnDisable() override { engine::Kill(_pulsation); }

private:
    engine::Ref<engine::Image> _image;
    float _pulsationDuration = 1;  // seconds from the brightest to the palest moment
    float _pulsationAlpha = 0.5f;  // the picture's alpha at its palest
    engine::Tween _pulsation;
};

}  // namespace events::preparation
