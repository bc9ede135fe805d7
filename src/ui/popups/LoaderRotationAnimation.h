#pragma once

#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace ui {

/// The turning sign of the loading windows. It also turns while the game is paused.
class LoaderRotationAnimation final : public engine::Component {
public:
    void Fields(engine::Visitor& visit);

    void OnEnable() override;
    void OnDisable() override { engine::Kill(_sequence); }

private:
    float _cycleTime = 1;  // seconds for a full turn
    engine::Tween _sequence;
};

}  // namespace ui
