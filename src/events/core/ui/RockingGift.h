#pragma once

#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace events {

/// Rocks the picture of a closed gift now and then, so that the player wonders what is in it.
class RockingGift final : public engine::Component {
public:
    void OnEnable() override;
    void OnDisable() override;

private:
    engine::Tween _rocking;
};

}  // namespace events
