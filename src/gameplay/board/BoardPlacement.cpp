#include "gameplay/board/BoardPlacement.h"

#include <algorithm>
#include <cmath>

namespace gameplay {

using engine::Vec2;

namespace {

// Distances between neighbouring dots, in units.
constexpr float Tappable = 17;
constexpr float Sufficient = 19;  // at this distance a narrow phone shows 17 rows whole
constexpr float NearlyComfortable = 20;
constexpr float Comfortable = 24;

// The free space around the outermost dots, in dots. An arrow's head takes a third of it.
constexpr Vec2 Air{0.9f, 0.4f};
constexpr float FadeLength = 12;  // the height of the faded strip at each end of the board, in units
constexpr float FewestShown = 9;  // a small field begins at a size with room for this many dots

/// The size of the field with the free space around it, in dots.
Vec2 Span(Vec2 field) {
    return field - Vec2{1, 1} + Air * 2;
}

/// The distance between dots at which the whole field is seen, with free space around it.
float WholeDistance(const BoardPlacement& board) {
    const Vec2 span = Span(board.Field);
    return std::min(board.Open.X / span.X, board.Open.Y / span.Y);
}

}  // namespace

bool BoardPlacement::StandsWhole() const {
    const float distance = WholeDistance(*this);
    // A field that is only too high fills the width: its dots are easier to tap, though a few rows are out of
    // sight.
    const bool isOnlyTooHigh = distance < Sufficient && Open.X / Span(Field).X >= NearlyComfortable;
    return distance >= Tappable && !isOnlyTooHigh;
}

float BoardPlacement::FirstDistance() const {
    if (StandsWhole()) return std::min(WholeDistance(*this), std::min(Open.X, Open.Y) / FewestShown);
    const float fromSideToSide = Open.X / Span(Field).X;
    if (fromSideToSide >= NearlyComfortable) return std::min(fromSideToSide, Comfortable);
    // The field is centered, so the same number of columns must be hidden on the left and on the right.
    const float hidden = std::max(1.0f, std::round((Field.X - Open.X / Comfortable) / 2));
    return Open.X / (Field.X - 2 * hidden);
}

float BoardPlacement::FirstPlace() const {
    const float distance = FirstDistance();
    const float reach = (Span(Field).Y * distance - Open.Y) / 2;  // how far its end is out of sight
    // How far the field's outermost row is beyond the edge of the board's visible part; negative if it is
    // inside.
    const float outermost = (Field.Y - 1) / 2 * distance - Open.Y / 2;
    if (reach <= 0 || outermost < 0) return 0;
    // The board fades out towards its upper and lower edge. A row that lies in such a faded strip looks cut
    // off. So the field moves up or down until the nearest hidden rows lie outside of both strips, or behind
    // them. `row` is how far these rows are beyond the edges now.
    const float row = std::fmod(outermost, distance);
    return row < FadeLength ? std::min(reach, std::max(row, FadeLength - row)) : 0;
}

}  // namespace gameplay
