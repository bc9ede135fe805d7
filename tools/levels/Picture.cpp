#include "tools/levels/Picture.h"

#include "engine/debug/Screenshot.h"
#include "engine/draw/Pixels.h"

#include <algorithm>
#include <array>

namespace tools {

using engine::Vec2;

namespace {

float DistanceToSegment(Vec2 p, Vec2 a, Vec2 b) {
    const Vec2 along = b - a;
    const float length = along.Dot(along);
    const float t = length > 0 ? engine::Clamp01((p - a).Dot(along) / length) : 0;
    return (p - (a + along * t)).Length();
}

}  // namespace

Picture::Picture(int width, int height)
    : _width(width), _height(height), _pixels(static_cast<std::size_t>(width) * height, 255) {}

template <class Distance>
void Picture::Fill(Vec2 min, Vec2 max, std::uint8_t shade, Distance distance) {
    const int left = std::max(0, static_cast<int>(min.X) - 1),
              right = std::min(_width, static_cast<int>(max.X) + 2);
    const int top = std::max(0, static_cast<int>(min.Y) - 1),
              bottom = std::min(_height, static_cast<int>(max.Y) + 2);
    for (int y = top; y < bottom; ++y) {
        for (int x = left; x < right; ++x) {
            const float cover = engine::Clamp01(0.5f - distance(Vec2{x + 0.5f, y + 0.5f}));
            std::uint8_t& pixel = _pixels[static_cast<std::size_t>(y) * _width + x];
            pixel = static_cast<std::uint8_t>(engine::Lerp<float>(pixel, shade, cover) + 0.5f);
        }
    }
}

void Picture::Line(Vec2 from, Vec2 to, float width, std::uint8_t shade) {
    const float radius = width / 2;
    const Vec2 min{std::min(from.X, to.X) - radius, std::min(from.Y, to.Y) - radius};
    const Vec2 max{std::max(from.X, to.X) + radius, std::max(from.Y, to.Y) + radius};
    Fill(min, max, shade, [&](Vec2 p) { return DistanceToSegment(p, from, to) - radius; });
}

void Picture::Triangle(Vec2 a, Vec2 b, Vec2 c, std::uint8_t shade) {
    const auto cross = [](Vec2 u, Vec2 v) { return u.X * v.Y - u.Y * v.X; };
    if (cross(b - a, c - a) < 0) std::swap(b, c);
    const Vec2 min{std::min({a.X, b.X, c.X}), std::min({a.Y, b.Y, c.Y})};
    const Vec2 max{std::max({a.X, b.X, c.X}), std::max({a.Y, b.Y, c.Y})};
    const auto outside = [&](Vec2 p, Vec2 from, Vec2 to) {
        return -cross(to - from, p - from) / (to - from).Length();
    };
    Fill(min, max, shade, [&](Vec2 p) {
        return std::max({outside(p, a, b), outside(p, b, c), outside(p, c, a)});
    });
}

void Picture::Text(Vec2 topLeft, const std::string& digits, float height, std::uint8_t shade) {
    // Seven bars: top, upper right, lower right, bottom, lower left, upper left, middle.
    constexpr std::array bars{0b0111111,
        0b0000110,
        0b1011011,
        0b1001111,
        0b1100110,
        0b1101101,
        0b1111101,
        0b0000111,
        0b1111111,
        0b1101111};
    constexpr std::array<std::pair<Vec2, Vec2>, 7> places{{
        {{0, 0}, {1, 0}},
        {{1, 0}, {1, 1}},
        {{1, 1}, {1, 2}},
        {{0, 2}, {1, 2}},
        {{0, 1}, {0, 2}},
        {{0, 0}, {0, 1}},
        {{0, 1}, {1, 1}},
    }};
    const float unit = height / 2;
    for (const char c : digits) {
        const int lit = c >= '0' && c <= '9' ? bars[c - '0'] : c == '-' ? 0b1000000 : 0;
        for (std::size_t i = 0; i < places.size(); ++i) {
            if (!(lit >> i & 1)) continue;
            Line(topLeft + places[i].first * unit, topLeft + places[i].second * unit, height / 8, shade);
        }
        if (c == '.') Line(topLeft + Vec2{0, height}, topLeft + Vec2{0, height}, height / 5, shade);
        topLeft.X += c == '.' ? unit * 0.5f : unit * 1.6f;
    }
}

std::string Picture::ToPng() const {
    engine::Pixels pixels{_width, _height, {}};
    pixels.Colors.reserve(_pixels.size());
    for (int y = _height; y-- > 0;) {
        for (int x = 0; x < _width; ++x) {
            pixels.Colors.push_back(
                0xFF000000u | 0x010101u * _pixels[static_cast<std::size_t>(y) * _width + x]);
        }
    }
    return engine::ToPng(pixels);
}

}  // namespace tools
