#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

inline constexpr float Pi = 3.14159265358979f;

template <class T>
constexpr T Lerp(T a, T b, float t) {
    return a + (b - a) * t;
}
constexpr float Clamp01(float x) {
    return std::clamp(x, 0.0f, 1.0f);
}

struct Vec2 {
    float X = 0, Y = 0;

    constexpr Vec2 operator+(Vec2 o) const { return {X + o.X, Y + o.Y}; }
    constexpr Vec2 operator-(Vec2 o) const { return {X - o.X, Y - o.Y}; }
    constexpr Vec2 operator-() const { return {-X, -Y}; }
    constexpr Vec2 operator*(float k) const { return {X * k, Y * k}; }
    constexpr Vec2 operator/(float k) const { return {X / k, Y / k}; }
    constexpr Vec2 operator*(Vec2 o) const { return {X * o.X, Y * o.Y}; }
    constexpr Vec2 operator/(Vec2 o) const { return {X / o.X, Y / o.Y}; }
    constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    constexpr bool operator==(const Vec2&) const = default;
    float Length() const { return std::hypot(X, Y); }
    constexpr float Dot(Vec2 o) const { return X * o.X + Y * o.Y; }
};

/// Distances from the four sides of a box.
struct Edges {
    float Left = 0, Right = 0, Top = 0, Bottom = 0;

    constexpr float Width() const { return Left + Right; }
    constexpr float Height() const { return Top + Bottom; }
    constexpr bool operator==(const Edges&) const = default;
};

/// An upright box: its lower left corner and its size. A negative size means a mirrored box.
struct Box {
    float X = 0, Y = 0, Width = 0, Height = 0;

    constexpr Box() = default;
    constexpr Box(float x, float y, float width, float height) : X(x), Y(y), Width(width), Height(height) {}
    constexpr Box(Vec2 corner, Vec2 size) : X(corner.X), Y(corner.Y), Width(size.X), Height(size.Y) {}
    static constexpr Box FromMinMax(Vec2 min, Vec2 max) { return {min, max - min}; }

    constexpr Vec2 Min() const { return {std::min(X, X + Width), std::min(Y, Y + Height)}; }
    constexpr Vec2 Max() const { return {std::max(X, X + Width), std::max(Y, Y + Height)}; }
    constexpr Vec2 Size() const { return {Width, Height}; }
    constexpr Vec2 Center() const { return {X + Width / 2, Y + Height / 2}; }
    constexpr bool Contains(Vec2 p) const {
        return p.X >= Min().X && p.X <= Max().X && p.Y >= Min().Y && p.Y <= Max().Y;
    }
    constexpr bool operator==(const Box&) const = default;
    /// The part that two boxes share. Width or height is 0 if they don't meet.
    constexpr Box Overlap(const Box& o) const {
        const Vec2 min{std::max(Min().X, o.Min().X), std::max(Min().Y, o.Min().Y)};
        const Vec2 max{std::min(Max().X, o.Max().X), std::min(Max().Y, o.Max().Y)};
        return {min, Vec2{std::max(0.0f, max.X - min.X), std::max(0.0f, max.Y - min.Y)}};
    }
    /// Whether two boxes overlap or touch, if the other one is moved first.
    constexpr bool IntersectsXY(const Box& o, Vec2 move = {}) const {
        const Vec2 min = o.Min() + move, max = o.Max() + move;
        return Min().X <= max.X && Max().X >= min.X && Min().Y <= max.Y && Max().Y >= min.Y;
    }
    /// The way on which another box comes close to this one without touching it, if `move` would take it to
    /// this one or past it. Else (0, 0), as for any direction but right, left, up and down.
    Vec2 AllowableDistanceXY(const Box& o, Vec2 move, Vec2 direction) const;
};

/// A transform that scales, turns and moves: X' = XX*x + XY*y + X.
struct Matrix {
    float XX = 1, XY = 0, YX = 0, YY = 1;
    float X = 0, Y = 0;

    static Matrix Make(Vec2 position, float degrees, Vec2 scale);
    constexpr Vec2 operator*(Vec2 p) const { return {XX * p.X + XY * p.Y + X, YX * p.X + YY * p.Y + Y}; }
    /// Combines two transforms. `o` is applied first.
    Matrix operator*(const Matrix& o) const;
    /// The opposite transform. With a scale of 0 there is none; the result sends every point to the origin.
    Matrix Inverse() const;
    constexpr float Determinant() const { return XX * YY - XY * YX; }
    constexpr bool operator==(const Matrix&) const = default;
};

/// A color with straight alpha. Its parts may leave 0..1 and are clamped when drawn.
struct Color {
    float R = 1, G = 1, B = 1, A = 1;

    static constexpr Color White() { return {1, 1, 1, 1}; }
    static constexpr Color Clear() { return {0, 0, 0, 0}; }
    /// Reads a color such as `#RRGGBB` or `#RRGGBBAA`.
    static std::optional<Color> FromHex(std::string_view text);
    std::string ToHex() const;            // without the alpha if the color is opaque
    std::string ToStringHexRGBA() const;  // always with the alpha

    constexpr Color WithAlpha(float a) const { return {R, G, B, a}; }
    constexpr Color operator*(Color o) const { return {R * o.R, G * o.G, B * o.B, A * o.A}; }
    constexpr Color operator*(float k) const { return {R * k, G * k, B * k, A * k}; }
    constexpr Color operator+(Color o) const { return {R + o.R, G + o.G, B + o.B, A + o.A}; }
    constexpr Color operator-(Color o) const { return {R - o.R, G - o.G, B - o.B, A - o.A}; }
    constexpr bool operator==(const Color&) const = default;
    /// The color as vertices hold it: clamped, premultiplied, R in the lowest byte.
    std::uint32_t ToBytes() const;
};

}  // namespace engine
