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
    /// Adds a rim of one pixel that repeats the outermost ones. So smooth drawing on a shared page doesn't
    /// mix in a neighbor.
    Pixels WithRim() const;
};

/// Reads pictures up to 4096 by 4096. Larger and broken ones are refused before memory is allocated.
Result<Pixels> ReadPng(std::string_view bytes);
/// Draws vectors into pixels. `scale` is the number of pixels for one unit of the drawing. Supports shapes,
/// groups, gradients and plain styles.
Result<Pixels> DrawSvg(std::string_view text, float scale);

/// Elements that `DrawSvg` ignores or draws wrongly.
inline constexpr std::string_view UndrawnInSvg[] = {
    "clipPath", "filter", "foreignObject", "image", "marker", "mask", "pattern", "symbol", "text", "use"};

struct PictureSize {
    float Width = 0, Height = 0;
    float Seconds = 0;  // the time to draw it as large as pictures get, roughly
};
Result<PictureSize> SizeOfPng(std::string_view bytes);
/// The size from the view box, or else from width and height. Refuses drawings that would take very long.
Result<PictureSize> SizeOfSvg(std::string_view text);

}  // namespace engine
