#pragma once

#include "engine/base/Math.h"

#include <vector>

namespace engine {

/// Cubic Bezier pieces that can be walked at even speed.
class BezierPath {
public:
    BezierPath() = default;
    /// Each piece is three points: its end and its two control points.
    BezierPath(Vec2 start, const std::vector<Vec2>& pieces);

    /// At a share of the whole length. Beyond the ends it goes on straight ahead, for eases that overshoot.
    Vec2 At(float share) const;
    float Length() const { return _lengths.empty() ? 0 : _lengths.back(); }

private:
    std::vector<Vec2> _places;    // so close together that straight lines will do
    std::vector<float> _lengths;  // from the start to each place
};

}  // namespace engine
