#pragma once

#include "engine/draw/Graphic.h"

namespace screens {

/// Leaves a hole in the dark cover behind a popup, so that one part of the screen stays bright. The hole
/// follows that part.
class RewardedMask final : public engine::MeshEffect {
public:
    void Fields(engine::Visitor&) {}

    void SetTarget(engine::Rect& target) { _target = target; }

    void OnLate(float) override;
    void Modify(engine::MeshBuilder& mesh) override;

private:
    engine::Ref<engine::Rect> _target;
    engine::Box _hole;  // the hole, in the coordinates of the dark cover
};

}  // namespace screens
