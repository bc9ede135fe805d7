#include "engine/text/DistanceField.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <numeric>

namespace engine {

namespace {

constexpr float Flatness = 0.02f;  // the largest distance between a curve and its straight pieces
constexpr int MostPieces = 32;     // the most straight pieces that replace one curve

/// The number of straight pieces that replace a curve.
int PiecesFor(float bend) {
    return std::clamp(static_cast<int>(std::ceil(std::sqrt(bend / Flatness))), 1, MostPieces);
}

float SquaredDistance(Vec2 point, const Outline::Piece& piece) {
    const Vec2 way = piece.To - piece.From, toPoint = point - piece.From;
    const Vec2 apart = toPoint - way * Clamp01(toPoint.Dot(way) / way.Dot(way));
    return apart.Dot(apart);
}

/// The pixels of a row or column whose centers lie between two places.
struct PixelRange {
    int First, End;
    PixelRange(float from, float to, int count)
        : First(std::clamp(static_cast<int>(std::ceil(from - 0.5f)), 0, count)),
          End(std::clamp(static_cast<int>(std::ceil(to - 0.5f)), 0, count)) {}
};

float CrossingAt(const Outline::Piece& piece, float y) {
    return piece.From.X + (y - piece.From.Y) * (piece.To.X - piece.From.X) / (piece.To.Y - piece.From.Y);
}

/// How many times the outline runs around each pixel. 0 means outside.
std::vector<int> TurnsAround(const std::vector<Outline::Piece>& pieces, int width, int height) {
    std::vector<int> turns(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
    const auto row = [&](int y) { return turns.begin() + static_cast<std::ptrdiff_t>(y) * width; };
    for (const Outline::Piece& piece : pieces) {
        const auto [bottom, top] = std::minmax(piece.From.Y, piece.To.Y);
        const PixelRange rows(bottom, top, height);
        for (int y = rows.First; y < rows.End; ++y) {
            const float crossing = CrossingAt(piece, static_cast<float>(y) + 0.5f);
            const PixelRange beyond(crossing, static_cast<float>(width), width);
            if (beyond.First < width) row(y)[beyond.First] += piece.To.Y > piece.From.Y ? 1 : -1;
        }
    }
    for (int y = 0; y < height; ++y) std::partial_sum(row(y), row(y) + width, row(y));
    return turns;
}

bool IsInside(Vec2 point, const std::vector<Outline::Piece>& pieces) {
    int turns = 0;
    for (const Outline::Piece& piece : pieces) {
        if ((piece.From.Y > point.Y) == (piece.To.Y > point.Y) || CrossingAt(piece, point.Y) > point.X)
            continue;
        turns += piece.To.Y > piece.From.Y ? 1 : -1;
    }
    return turns != 0;
}

/// Removes lines inside a shape whose parts overlap. They are no edges and would show as seams.
std::vector<Outline::Piece> EdgesAlone(const std::vector<Outline::Piece>& pieces) {
    std::vector<Outline::Piece> edges;
    for (const Outline::Piece& piece : pieces) {
        const Vec2 way = piece.To - piece.From;
        // Each line of the outline is checked in short steps, since only a part of it may be an edge of the
        // shape.
        const int count = static_cast<int>(std::ceil(way.Length()));
        const Vec2 step = way / static_cast<float>(count);
        const Vec2 aside = Vec2{-way.Y, way.X} * (0.02f / way.Length());
        for (int i = 0; i < count; ++i) {
            const Vec2 from = piece.From + step * static_cast<float>(i), middle = from + step / 2;
            if (IsInside(middle + aside, pieces) != IsInside(middle - aside, pieces))
                edges.push_back({from, from + step});
        }
    }
    return edges;
}

}  // namespace

void Outline::MoveTo(Vec2 point) {
    Close();
    _start = _at = point;
}

void Outline::LineTo(Vec2 point) {
    if (point != _at) _pieces.push_back({_at, point});
    _at = point;
}

void Outline::CurveTo(Vec2 control, Vec2 point) {
    const Vec2 start = _at;
    const int count = PiecesFor((start - control * 2 + point).Length() / 4);
    for (int i = 1; i <= count; ++i) {
        const float t = static_cast<float>(i) / static_cast<float>(count), s = 1 - t;
        LineTo(start * (s * s) + control * (2 * s * t) + point * (t * t));
    }
}

void Outline::CurveTo(Vec2 control1, Vec2 control2, Vec2 point) {
    const Vec2 start = _at;
    const float bend =
        std::max((start - control1 * 2 + control2).Length(), (control1 - control2 * 2 + point).Length());
    const int count = PiecesFor(bend * 3 / 4);
    for (int i = 1; i <= count; ++i) {
        const float t = static_cast<float>(i) / static_cast<float>(count), s = 1 - t;
        LineTo(start * (s * s * s) + control1 * (3 * s * s * t) + control2 * (3 * s * t * t) +
               point * (t * t * t));
    }
}

void Outline::Close() {
    LineTo(_start);
}

Box Outline::Bounds() const {
    if (_pieces.empty()) return {};
    Vec2 min = _pieces.front().From, max = min;
    for (const Piece& piece : _pieces) {
        min = {std::min(min.X, piece.To.X), std::min(min.Y, piece.To.Y)};
        max = {std::max(max.X, piece.To.X), std::max(max.Y, piece.To.Y)};
    }
    return Box::FromMinMax(min, max);
}

GrayPicture DistanceFieldOf(const Outline& outline, Box box, float spread) {
    GrayPicture field(static_cast<int>(box.Width), static_cast<int>(box.Height));
    std::vector<Outline::Piece> pieces = outline.Pieces();
    for (Outline::Piece& piece : pieces) piece.From -= {box.X, box.Y}, piece.To -= {box.X, box.Y};
    const std::vector<int> turns = TurnsAround(pieces, field.Width, field.Height);
    const bool isOverlapping = std::ranges::any_of(turns, [](int count) { return std::abs(count) > 1; });
    if (isOverlapping) pieces = EdgesAlone(pieces);

    // The squared distance of each pixel to the nearest piece of the outline.
    std::vector<float> squares(turns.size(), spread * spread);
    for (const Outline::Piece& piece : pieces) {
        const auto [left, right] = std::minmax(piece.From.X, piece.To.X);
        const auto [bottom, top] = std::minmax(piece.From.Y, piece.To.Y);
        const PixelRange columns(left - spread, right + spread, field.Width);
        const PixelRange rows(bottom - spread, top + spread, field.Height);
        for (int y = rows.First; y < rows.End; ++y) {
            float* row = &squares[y * field.Width];
            for (int x = columns.First; x < columns.End; ++x) {
                const Vec2 center{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
                row[x] = std::min(row[x], SquaredDistance(center, piece));
            }
        }
    }
    for (std::size_t i = 0; i < turns.size(); ++i) {
        const float inside = std::sqrt(squares[i]) * (turns[i] != 0 ? 1.0f : -1.0f);
        field.Pixels[i] = static_cast<std::uint8_t>(std::lround(127.5f * (1 + inside / spread)));
    }
    return field;
}

}  // namespace engine
