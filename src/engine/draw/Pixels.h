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
    /// The same with its outermost pixels once more around it, so that smooth drawing finds no neighbour.
    Pixels WithRim() const;
};

/// Pictures up to 4096 by 4096; larger and broken ones are refused before memory is taken.
Result<Pixels> ReadPng(std::string_view bytes);
/// Draws the vectors with so many pixels for one unit of theirs. Knows shapes, groups, gradients and plain
/// styles.
Result<Pixels> DrawSvg(std::string_view text, float scale);

/// Elements of other drawings that it leaves out, or draws as if they stood there by themselves.
inline constexpr std::string_view UndrawnInSvg[] = {
    "clipPath", "filter", "foreignObject", "image", "marker", "mask", "pattern", "symbol", "text", "use"};

struct SvgSize {
    float Width = 0, Height = 0;
};
/// From its view box, or else its width and height. Refuses drawings that would take very long.
Result<SvgSize> SizeOfSvg(std::string_view text);

}  // namespace engine
