#pragma once

#include "engine/assets/Assets.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Sprite.h"

namespace screens {

/// Rays around its rectangle, which is a card with round corners. All start at the same distance from the
/// card's edge. They grow with the card's height.
class WinScreenRays final : public engine::Graphic {
public:
    void Fields(engine::Visitor& visit);

    /// Hides rays in the middle below the card, where something hangs over its edge. `count` is odd, or 0.
    void LeaveOutBelow(int count);

    void BuildMesh(engine::MeshBuilder& mesh) override;
    std::shared_ptr<const engine::Texture> Picture() const override { return _shown.Texture; }

private:
    // The picture of a dot, with a transparent edge. Each half of the dot is the round end of a ray.
    std::shared_ptr<const engine::Sprite> _dot;
    int _leftOut = 0;

    engine::SpriteImage _shown;
};

}  // namespace screens
