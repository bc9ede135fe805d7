#pragma once

#include "engine/base/Math.h"

#include <vector>

namespace gameplay {

/// The shape of an arrow while it slides along its own path, like a train on its track. The corners never
/// move: the drawn line follows from the distance that the arrow has gone and from its length.
class ArrowPath {
public:
    /// The corners, from the tail; at least two.
    explicit ArrowPath(std::vector<engine::Vec2> corners);

    const std::vector<engine::Vec2>& Corners() const { return _corners; }
    float Length() const { return _length; }

    /// The points to draw when an arrow of this length has gone this distance. A length below the full one
    /// cuts the arrow at its head: that is how it grows from its tail. `points` is reused.
    void Place(float distance, float length, std::vector<engine::Vec2>& points) const;

private:
    std::vector<engine::Vec2> _corners;
    engine::Vec2 _headDirection;
    float _length = 0;
};

}  // namespace gameplay
