#pragma once

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/layout/Rect.h"

namespace screens {

/// What one window leaves to the next, so that things go on from where the player saw them last:
/// engine::Service<HandedOver>().
struct HandedOver {
    engine::Vec3 Reward;              // the middle of the picture of what was won last, in the world
    engine::Event<> RewardLeaves;     // its popup fades out: whoever has the reward shows it from there on
    engine::Ref<engine::Rect> Sheet;  // the paper of the level just won, for a moment
    bool IsFlawless = false;          // it was won without a mistake
};

}  // namespace screens
