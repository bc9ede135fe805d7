#pragma once

#include "engine/base/Math.h"
#include "engine/base/Result.h"

#include <cstdint>
#include <string>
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
    /// Returns the picture with a smaller height, in the same proportions. Each new pixel is the average of
    /// those that it replaces.
    Pixels Shrunk(int height) const;
};

/// Reads PNG pictures up to 4096 by 4096. Larger ones are refused before memory is allocated.
Result<Pixels> ReadPng(std::string_view bytes);
std::string ToPng(const Pixels& pixels);
/// Draws vectors into pixels. `scale` is the number of pixels for one unit of the drawing. Supports shapes,
/// groups, gradients and plain styles.
Result<Pixels> DrawSvg(std::string_view text, float scale);

/// Elements that `DrawSvg` ignores or draws wrongly.
inline constexpr std::string_view UndrawnInSvg[] = {
    "clipPath", "filter", "foreignObject", "image", "marker", "mask", "pattern", "symbol", "text", "use"};

/// The size of a drawing: that of its view box, or else its width and height.
Result<Vec2> SizeOfSvg(std::string_view text);

/// Draws an SVG picture as the PNG file that a package brings in its place. `art/sky.svg` is in the package
/// as `art/sky.svg.png`, and everybody still calls it `art/sky.svg`. The game doesn't draw what others send:
/// a few words in a drawing could keep it busy for hours.
Result<std::string> FinishSvg(std::string_view text);
inline constexpr float FinishedScale = 3;  // pixels for one unit of the drawing, as on the sharpest devices

}  // namespace engine
