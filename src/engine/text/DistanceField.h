#pragma once

#include <cstdint>
#include <vector>

namespace engine {

/// Grey pixels, row after row.
struct GreyPicture {
    int Width = 0;
    int Height = 0;
    std::vector<std::uint8_t> Pixels;

    GreyPicture() = default;
    GreyPicture(int width, int height)
        : Width(width), Height(height),
          Pixels(static_cast<std::size_t>(width) * static_cast<std::size_t>(height)) {}
    std::uint8_t& At(int x, int y) { return Pixels[static_cast<std::size_t>(y * Width + x)]; }
    std::uint8_t At(int x, int y) const { return Pixels[static_cast<std::size_t>(y * Width + x)]; }
};

/// Turns a shape of even width and height into a picture of half its size that tells for each pixel
/// how far the shape's edge is: 128 on the edge, 255 at `spread` pixels inside, 0 as far outside.
/// The shape's grey edge pixels count by their cover, so the edge lies between pixels where it should.
GreyPicture DistanceFieldOf(const GreyPicture& shape, int spread);

}  // namespace engine
