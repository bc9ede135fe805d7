#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <vector>

namespace engine {

/// A picture in shades of gray, the lowest row first.
struct GrayPicture {
    int Width = 0;
    int Height = 0;
    std::vector<std::uint8_t> Pixels;

    GrayPicture() = default;
    GrayPicture(int width, int height)
        : Width(width), Height(height),
          Pixels(static_cast<std::size_t>(width) * static_cast<std::size_t>(height)) {}
    std::uint8_t* Row(int y) {
        return &Pixels[static_cast<std::size_t>(y) * static_cast<std::size_t>(Width)];
    }
    const std::uint8_t* Row(int y) const { return const_cast<GrayPicture*>(this)->Row(y); }
};

/// Closed lines around a shape. Curves are stored as short straight pieces.
class Outline {
public:
    struct Piece {
        Vec2 From, To;
    };

    void MoveTo(Vec2 point);  // closes the current line and begins another one
    void LineTo(Vec2 point);
    void CurveTo(Vec2 control, Vec2 point);
    void CurveTo(Vec2 control1, Vec2 control2, Vec2 point);
    void Close();

    const std::vector<Piece>& Pieces() const { return _pieces; }
    Box Bounds() const;

private:
    std::vector<Piece> _pieces;
    Vec2 _start, _at;
};

/// Draws how far each pixel is from the outline: half gray on it, white from `spread` pixels inside on, and
/// black from `spread` pixels outside on. One unit of the box is a pixel.
GrayPicture DistanceFieldOf(const Outline& outline, Box box, float spread);

}  // namespace engine
