#include "engine/base/Math.h"

#include <array>
#include <charconv>
#include <cstdio>

namespace engine {

Vec2 Box::AllowableDistanceXY(const Box& o, Vec2 move, Vec2 direction) const {
    constexpr float gap = 0.0085f;
    const Vec2 min = o.Min(), max = o.Max();
    const auto isTo = [direction](Vec2 side) { return (direction - side).Length() < 1e-5f; };
    if (isTo({1, 0}) && Min().X <= max.X + move.X) return {Min().X - gap - max.X, 0};
    if (isTo({-1, 0}) && Max().X >= min.X + move.X) return {Max().X + gap - min.X, 0};
    if (isTo({0, 1}) && Min().Y <= max.Y + move.Y) return {0, Min().Y - gap - max.Y};
    if (isTo({0, -1}) && Max().Y >= min.Y + move.Y) return {0, Max().Y + gap - min.Y};
    return {};
}

Matrix Matrix::Make(Vec2 position, float degrees, Vec2 scale) {
    Matrix m;
    m.X = position.X;
    m.Y = position.Y;
    if (degrees == 0) {
        m.XX = scale.X;
        m.YY = scale.Y;
        return m;
    }
    const float radians = degrees * Pi / 180;
    const float c = std::cos(radians), s = std::sin(radians);
    m.XX = c * scale.X;
    m.YX = s * scale.X;
    m.XY = -s * scale.Y;
    m.YY = c * scale.Y;
    return m;
}

Matrix Matrix::operator*(const Matrix& o) const {
    Matrix m;
    m.XX = XX * o.XX + XY * o.YX;
    m.XY = XX * o.XY + XY * o.YY;
    m.YX = YX * o.XX + YY * o.YX;
    m.YY = YX * o.XY + YY * o.YY;
    m.X = XX * o.X + XY * o.Y + X;
    m.Y = YX * o.X + YY * o.Y + Y;
    return m;
}

Matrix Matrix::Inverse() const {
    const float det = Determinant();
    Matrix m;
    if (det == 0) {
        m.XX = m.YY = 0;
        return m;
    }
    m.XX = YY / det;
    m.XY = -XY / det;
    m.YX = -YX / det;
    m.YY = XX / det;
    m.X = -(m.XX * X + m.XY * Y);
    m.Y = -(m.YX * X + m.YY * Y);
    return m;
}

std::optional<Color> Color::FromHex(std::string_view text) {
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return std::nullopt;
    std::array<float, 4> parts{0, 0, 0, 1};
    for (std::size_t i = 1; i < text.size(); i += 2) {
        unsigned value = 0;
        const char* end = text.data() + i + 2;
        if (std::from_chars(text.data() + i, end, value, 16).ptr != end) return std::nullopt;
        parts[i / 2] = static_cast<float>(value) / 255;
    }
    return Color{parts[0], parts[1], parts[2], parts[3]};
}

namespace {
unsigned ToByte(float part) {
    return static_cast<unsigned>(std::lround(Clamp01(part) * 255));
}
}  // namespace

std::string Color::ToStringHexRGBA() const {
    std::array<char, 16> text;
    // Servers round a half to the even number.
    const auto byte = [](float part) { return static_cast<unsigned>(std::lrint(Clamp01(part) * 255)); };
    std::snprintf(text.data(), text.size(), "#%02X%02X%02X%02X", byte(R), byte(G), byte(B), byte(A));
    return text.data();
}

std::string Color::ToHex() const {
    std::string text = ToStringHexRGBA();
    if (text.ends_with("FF")) text.resize(7);
    return text;
}

std::uint32_t Color::ToBytes() const {
    const float a = Clamp01(A);
    return ToByte(Clamp01(R) * a) | ToByte(Clamp01(G) * a) << 8 | ToByte(Clamp01(B) * a) << 16 |
           ToByte(a) << 24;
}

}  // namespace engine
