#pragma once

#include "engine/base/Result.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace engine {

/// A picture in memory: premultiplied RGBA, bottom row first.
struct Pixels {
    int Width = 0;
    int Height = 0;
    std::vector<std::uint32_t> Colors;

    std::uint32_t At(int x, int y) const {
        return Colors[static_cast<std::size_t>(y) * static_cast<std::size_t>(Width) +
                      static_cast<std::size_t>(x)];
    }
    Pixels Part(int x, int y, int width, int height) const;
    /// Returns the picture with a rim of one pixel, which repeats the outermost pixels. So smooth drawing
    /// doesn't mix in the colors of the next picture on a shared texture.
    Pixels WithRim() const;
};

/// Reads PNG pictures up to 4096 by 4096. Larger and broken ones are refused before memory is allocated.
Result<Pixels> ReadPng(std::string_view bytes);
/// Draws vectors into pixels. `scale` is the number of pixels for one unit of the drawing. Supports shapes,
/// groups, gradients and plain styles.
Result<Pixels> DrawSvg(std::string_view text, float scale);

/// Elements that `DrawSvg` ignores or draws wrongly.
inline constexpr std::string_view UndrawnInSvg[] = {
    "clipPath", "filter", "foreignObject", "image", "marker", "mask", "pattern", "symbol", "text", "use"};

struct PictureSize {
    float Width = 0, Height = 0;
    float Seconds = 0;  // roughly how long it takes to draw the picture in the largest size
};
Result<PictureSize> SizeOfPng(std::string_view bytes);
/// The size of a drawing: that of its view box, or else its width and height. Refuses drawings that would
/// take very long.
Result<PictureSize> SizeOfSvg(std::string_view text);

}  // namespace engine
