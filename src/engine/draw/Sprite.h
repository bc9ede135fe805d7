#pragma once

#include "engine/draw/Texture.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

struct Pixels;

/// Where a sprite lies in a texture.
struct SpriteImage {
    std::shared_ptr<const engine::Texture> Texture;
    Box Uv;
};

/// A picture of the interface, or a part of one: "icons/back.svg", "ui/hearts.png#full".
/// Vector pictures are drawn anew for each size at which they are shown, so that they are always sharp.
/// Borders, parts and pixels per unit stand in a file beside the picture: `ui/hearts.png.xml`.
class Sprite {
public:
    /// From any texture; the part is in its pixels, from the bottom left.
    static std::shared_ptr<const Sprite> Make(std::shared_ptr<const Texture> texture, Box part);
    static std::shared_ptr<const Sprite> Make(std::shared_ptr<const Texture> texture);

    std::string Name;           // of the file, with its part
    Vec2 Size;                  // in pixels as it was made
    Edges Border;               // of these, what keeps its size when the picture is stretched
    float PixelsPerUnit = 100;  // 100 makes a pixel one unit

    Vec2 NativeSize() const { return Size * (100 / PixelsPerUnit); }
    /// The picture to be shown with so many screen pixels for one of its own.
    SpriteImage At(float scale) const;

private:
    friend class SpriteLoader;
    struct Drawn {
        float Scale;
        SpriteImage Image;
    };
    std::function<Pixels(float scale)> _draw;  // vectors; none when there is but one image
    mutable std::vector<Drawn> _images;
};

/// Teaches the assets sprites and textures.
void AddPictureLoaders();

}  // namespace engine
