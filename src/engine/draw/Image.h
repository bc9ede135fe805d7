#pragma once

#include "engine/assets/Assets.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Texture.h"

namespace engine {

class Camera;

enum class ImageKind {
    Simple,  // the picture is stretched to the rectangle
    Sliced,  // the picture's corners keep their size, edges and middle are stretched
    Tiled,   // the picture is repeated in its own size, from the lower left corner
    Radial,  // only a part of the picture is shown, like a piece of cake
};
InCamelCase Names(ImageKind);

/// A picture, or a plain color. Call `MarkDirty` after writing a field.
class Image final : public Graphic {
public:
    void Fields(Visitor& visit);

    std::shared_ptr<const engine::Sprite> Sprite;
    ImageKind Kind = ImageKind::Simple;
    bool PreserveAspect = false;  // keeps the picture's proportions; the pivot decides where it lies
    float Corner = 0;  // for `Sliced`: the width of the largest border in units; 0 for the sprite's own width
    float Multiplier = 1;  // divides the size of borders and tiles; 0 counts as 1
    float Fill = 1;        // for `Radial`: the part of a full turn that is shown, clockwise
    int Origin = 0;        // for `Radial`: where that part begins: bottom 0, right 1, top 2, left 3

    void SetSprite(std::shared_ptr<const engine::Sprite> sprite);
    void SetFill(float fill);
    void SetNativeSize();

    void BuildMesh(MeshBuilder& mesh) override;
    void DrawInto(Batch& batch) override;
    std::shared_ptr<const Texture> Picture() const override { return _shown.Texture; }
    bool IsSharp() const override { return Kind != ImageKind::Radial; }

private:
    void FollowScale(float scale);
    float PixelsPerUnit() const;
    float Unit() const;  // for `Sliced` and `Tiled`: units for each pixel of the sprite
    void BuildSliced(MeshBuilder& mesh, Box box);
    void BuildTiled(MeshBuilder& mesh, Box box);
    void BuildRadial(MeshBuilder& mesh, Box box);

    SpriteImage _shown;
    float _scale = 1;       // how much the node and those above it enlarge the picture, but at least 1
    float _drawnScale = 1;  // the scale for which `_shown` was loaded
};

/// Shows this picture in the image. If there is none, hides the image, which would be a white box.
void ShowPicture(Image& image, std::shared_ptr<const Sprite> picture);

/// Shows any texture, such as a camera's picture or a downloaded photograph.
class TextureImage final : public Graphic {
public:
    void Fields(Visitor& visit);

    std::shared_ptr<const engine::Texture> Texture;
    Box Uv{0, 0, 1, 1};
    /// The camera that draws the texture. While the camera is disabled, the nodes beside and below it are
    /// drawn directly in this place: that is sharper and needs no texture. Clips and masks on them don't work
    /// then.
    Ref<Camera> Live;

    void SetTexture(std::shared_ptr<const engine::Texture> texture);

    void BuildMesh(MeshBuilder& mesh) override;
    void DrawInto(Batch& batch) override;
    std::shared_ptr<const engine::Texture> Picture() const override { return Texture; }
    bool IsSharp() const override { return true; }
};

/// An invisible area that takes touches.
class TouchArea final : public Graphic {
public:
    void BuildMesh(MeshBuilder&) override {}
    bool IsDrawn() const override { return false; }
};

}  // namespace engine
