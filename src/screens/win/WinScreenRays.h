#pragma once

#include "engine/assets/Assets.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Sprite.h"

namespace screens {

/// Rays all around its rectangle, a card with round corners, at the same distance from each edge. They grow
/// with the card's height.
class WinScreenRays final : public engine::Graphic {
public:
    void Fields(engine::Visitor& visit);

    /// So many in the middle below the card, where something hangs over its edge.
    void LeaveOutBelow(int count);

    void BuildMesh(engine::MeshBuilder& mesh) override;
    std::shared_ptr<const engine::Texture> Picture() const override { return _shown.Texture; }

private:
    std::shared_ptr<const engine::Sprite> _dot;  // its halves are a ray's ends; round it lies some air
    int _leftOut = 0;

    engine::SpriteImage _shown;
};

}  // namespace screens
