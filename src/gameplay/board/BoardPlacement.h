#pragma once

#include "engine/base/Math.h"

namespace gameplay {

/// The size and place in which a level's field is first shown: one rule for all levels and screens.
///
/// A field is shown whole if a finger can still tell its dots apart. A larger field begins at a size that is
/// comfortable to play. The screen's edges then lie between two columns: lines that cross them show that
/// there is more. "Distance" always means that of neighbouring dots on the screen. All lengths are in units.
struct BoardPlacement {
    engine::Vec2 Field;  // columns and rows
    engine::Vec2 Open;   // the board's visible part: the full width, and the height between the faded strips

    bool StandsWhole() const;

    /// The distance between dots with which a level begins.
    float FirstDistance() const;
    /// How far the field's middle is above the middle of the board's visible part when a level begins. A
    /// large field moves a little if rows would lie half in a faded strip.
    float FirstPlace() const;
};

}  // namespace gameplay
