#pragma once

#include "engine/draw/Texture.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

struct Pixels;

/// A texture, and the place of a picture in it.
struct SpriteImage {
    std::shared_ptr<const engine::Texture> Texture;
    Box Uv;
};

/// A picture for the interface, or a part of one: "icons/back.svg", "ui/hearts.png#full". Vector pictures are
/// drawn again for each size, so that they are always sharp; those of packages are finished (`FinishSvg`). A
/// file beside the picture, such as `ui/hearts.png.xml`, holds its borders, parts and pixels per unit.
class Sprite {
public:
    /// Makes a sprite from a texture. `part` is in the texture's pixels, from the bottom left.
    static std::shared_ptr<const Sprite> Make(std::shared_ptr<const Texture> texture, Box part);
    static std::shared_ptr<const Sprite> Make(std::shared_ptr<const Texture> texture);

    std::string Name;  // the name of the file, with the part
    Vec2 Size;         // in pixels of the original picture
    Edges Border;      // the edges that keep their size when the picture is stretched, in the same pixels
    float PixelsPerUnit = 100;  // with 100, a pixel is one unit

    Vec2 NativeSize() const { return Size * (100 / PixelsPerUnit); }
    /// The picture in a certain size. `scale` is the number of screen pixels for each pixel of the original.
    SpriteImage At(float scale) const;
    /// The picture's pixels, for particles that start on it. Null if only the graphics card has them.
    std::shared_ptr<const Pixels> PixelsAt(float scale) const;

private:
    friend class SpriteLoader;
    struct Drawn {
        float Scale;
        SpriteImage Image;
    };
    std::function<Pixels(float scale)> _draw;  // makes the picture in a size, when it is first shown in it
    float _ownScale = 0;  // the scale in which a PNG file has the picture; 0 for drawings, which have any
    mutable std::vector<Drawn> _images;
};

/// Adds the loaders for sprites and textures.
void AddPictureLoaders();

}  // namespace engine
