#pragma once

#include "engine/base/Math.h"

#include <vector>

namespace gameplay {

/// How an arrow lies while it slides along its own path, head first, like a train on its track.
/// The corners never move: what is drawn follows from how far it has gone and how long it is.
class ArrowPath {
public:
    /// Tail first; at least two corners.
    explicit ArrowPath(std::vector<engine::Vec2> corners);

    const std::vector<engine::Vec2>& Corners() const { return _corners; }
    float Length() const { return _length; }

    /// The drawn points after `distance` units of the way, of an arrow `length` units long. A shorter one is
    /// cut at its head: so it grows from its tail. `points` is reused.
    void Place(float distance, float length, std::vector<engine::Vec2>& points) const;

private:
    std::vector<engine::Vec2> _corners;
    engine::Vec2 _headDirection;
    float _length = 0;
};

}  // namespace gameplay
