#pragma once

#include "engine/draw/Graphic.h"

namespace screens {

/// Keeps the veil behind a popup off one place of the screen, wherever that moves.
class RewardedMask final : public engine::MeshEffect {
public:
    void Fields(engine::Visitor&) {}

    void SetTarget(engine::Rect& target) { _target = target; }

    void OnLate(float) override;
    void Modify(engine::MeshBuilder& mesh) override;

private:
    engine::Ref<engine::Rect> _target;
    engine::Box _hole;  // in the veil's own space
};

}  // namespace screens
