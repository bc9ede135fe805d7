#pragma once

#include "engine/base/Math.h"

namespace gameplay {

/// How large a field of dots is shown, and how far it may be moved: the one rule for all levels and screens.
///
/// A field stands whole as long as a finger can tell its dots apart. A larger one begins at a size that is
/// comfortable to play, with the screen's edges between two columns: lines that run on across them say that
/// there is more. A distance is that of neighbouring dots on the screen; all lengths are units.
struct BoardPlacement {
    engine::Vec2 Field;  // columns and rows
    engine::Vec2 Open;   // what is free for the field: from side to side, and between the fades

    /// At which all of the field is seen, with air around it and so many rows more on each side.
    float WholeDistance(float spare = 0) const;
    bool StandsWhole() const;

    /// With which a level begins.
    float FirstDistance() const;
    /// From the middle of the open part, up: a large field is moved a little where rows would lie half in a
    /// fade.
    float FirstPlace() const;
    /// Between these the player may zoom.
    float LeastDistance() const;
    float MostDistance() const;

    /// How far the field's middle may be from the middle of the open part: 0 where the field fits.
    engine::Vec2 Reach(float distance) const;
};

}  // namespace gameplay
