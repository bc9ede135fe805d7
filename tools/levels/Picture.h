#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <string>
#include <vector>

namespace tools {

/// A grey picture to draw on, 0 black to 255 white, origin at the top left.
class Picture {
public:
    Picture(int width, int height);

    /// A line with round ends. Widths and places in pixels, edges smooth.
    void Line(engine::Vec2 from, engine::Vec2 to, float width, std::uint8_t shade);
    void Triangle(engine::Vec2 a, engine::Vec2 b, engine::Vec2 c, std::uint8_t shade);
    /// Digits, a point and a minus; others stay blank.
    void Text(engine::Vec2 topLeft, const std::string& digits, float height, std::uint8_t shade);

    /// As a PNG file.
    std::string ToPng() const;

private:
    /// Shades each pixel of the box by how far inside an outline it lies.
    template <class Distance>
    void Fill(engine::Vec2 min, engine::Vec2 max, std::uint8_t shade, Distance distance);

    int _width, _height;
    std::vector<std::uint8_t> _pixels;
};

}  // namespace tools
