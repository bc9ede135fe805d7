#pragma once

#include "engine/draw/Image.h"
#include "engine/tween/Tween.h"

namespace events::preparation {

/// A hand that taps the control below it, until the player does.
class TappingHand final : public engine::Component {
public:
    void Fields(engine::Visitor& visit) { VISIT(_image); }

    void Start(float delay);
    void Stop();

private:
    engine::Ref<engine::Image> _image;
    engine::Tween _taps;
};

}  // namespace events::preparation
