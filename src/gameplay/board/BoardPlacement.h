#pragma once

#include "engine/base/Math.h"

namespace gameplay {

/// The size at which a field is shown, and how far the player may move it: one rule for all levels and
/// screens.
///
/// A field is shown whole if a finger can still tell its dots apart. A larger field begins at a size that is
/// comfortable to play. The screen's edges then lie between two columns: lines that cross them show that
/// there is more. "Distance" always means that of neighbouring dots on the screen. All lengths are in units.
struct BoardPlacement {
    engine::Vec2 Field;  // columns and rows
    engine::Vec2 Open;   // the room for the field: the full width, and the height between the fades

    /// The distance at which the whole field is seen, with air around it and this many more rows on each
    /// side.
    float WholeDistance(float spare = 0) const;
    bool StandsWhole() const;

    /// The distance with which a level begins.
    float FirstDistance() const;
    /// The place where a level begins, as the way up from the middle of the open part. A large field moves a
    /// little if rows would lie half in a fade.
    float FirstPlace() const;
    /// The smallest and largest distance to which the player may zoom.
    float LeastDistance() const;
    float MostDistance() const;

    /// The largest way between the middle of the field and that of the open part: 0 where the field fits.
    engine::Vec2 Reach(float distance) const;
};

}  // namespace gameplay
