#pragma once

#include "engine/assets/Assets.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Texture.h"

namespace engine {

class Camera;

enum class ImageKind {
    Simple,  // stretched to the rectangle
    Sliced,  // corners keep their size, edges and middle are stretched
    Tiled,   // repeated from the lower left corner at its own size
    Radial,  // cut like a cake
};
InCamelCase Names(ImageKind);

/// A picture, or a plain colour without one. After writing a field call MarkDirty.
class Image final : public Graphic {
public:
    void Fields(Visitor& visit);

    std::shared_ptr<const engine::Sprite> Sprite;
    ImageKind Kind = ImageKind::Simple;
    bool PreserveAspect = false;  // fits inside the rectangle; its pivot says where
    float Corner = 0;             // sliced: the size of the largest border in units; 0 keeps the sprite's own
    float Multiplier = 1;         // divides the size of slices and tiles; 0 reads as 1
    float Fill = 1;               // radial: this share of a turn, clockwise ...
    int Origin = 0;               // ... from the bottom 0, right 1, top 2 or left 3

    void SetSprite(std::shared_ptr<const engine::Sprite> sprite);
    void SetFill(float fill);
    void SetNativeSize();

    void BuildMesh(MeshBuilder& mesh) override;
    void DrawInto(Batch& batch) override;
    std::shared_ptr<const Texture> Picture() const override { return _shown.Texture; }
    bool IsSharp() const override { return Kind != ImageKind::Radial; }

private:
    float Unit() const;  // units for a pixel of the sprite in slices and tiles
    void BuildSliced(MeshBuilder& mesh, Box box);
    void BuildTiled(MeshBuilder& mesh, Box box);
    void BuildRadial(MeshBuilder& mesh, Box box);

    SpriteImage _shown;
};

/// Shows any texture: what a camera drew, a downloaded photograph.
class TextureImage final : public Graphic {
public:
    void Fields(Visitor& visit);

    std::shared_ptr<const engine::Texture> Texture;
    Box Uv{0, 0, 1, 1};
    /// The camera that draws the texture. While it is disabled, what lies below its parent node is drawn
    /// straight into this place, which is sharper and spares a texture. Clips and masks there don't count.
    Ref<Camera> Live;

    void SetTexture(std::shared_ptr<const engine::Texture> texture);

    void BuildMesh(MeshBuilder& mesh) override;
    void DrawInto(Batch& batch) override;
    std::shared_ptr<const engine::Texture> Picture() const override { return Texture; }
    bool IsSharp() const override { return true; }
};

/// Draws nothing and is touched.
class TouchArea final : public Graphic {
public:
    void BuildMesh(MeshBuilder&) override {}
    bool IsDrawn() const override { return false; }
};

}  // namespace engine
