#pragma once

#include "engine/base/Math.h"

#include <optional>
#include <vector>

namespace engine {

/// A path of cubic Bezier curves, along which things move at even speed.
class BezierPath {
public:
    BezierPath() = default;
    /// `pieces` has three points for each curve of the path: its end, then its two control points.
    BezierPath(Vec2 start, const std::vector<Vec2>& pieces);

    /// The place at a share of the whole length. Outside 0..1 the path continues as a straight line, for
    /// eases that overshoot.
    Vec2 At(float share) const;
    float Length() const { return _lengths.empty() ? 0 : _lengths.back(); }

private:
    std::vector<Vec2> _places;    // points on the curves, so close together that straight lines can join them
    std::vector<float> _lengths;  // the path's length up to each place
};

/// A part of a circle, as a piece for a BezierPath.
struct BezierArc {
    Vec2 Center;
    float Radius = 0;
    std::vector<Vec2> Points;
};
/// The shorter arc between two places on a circle. The circle's center is to the left of the way from `start`
/// to `end` if `isRightSideCircle`, else to the right of it. A radius that is too small for the way becomes
/// larger. Returns none if both places are the same.
std::optional<BezierArc> TryGetBezierPointsForCurveOnCircle(
    Vec2 start, Vec2 end, float radius, bool isRightSideCircle);

}  // namespace engine
