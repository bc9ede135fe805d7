#pragma once

#include "engine/base/Math.h"
#include "gameplay/board/ReleaseRules.h"

namespace gameplay {

/// Where a finger comes down.
struct Aim {
    engine::Vec2 Point;  // in columns and rows, as a GridIndex counts them
    float Distance = 0;  // units on the screen between neighbouring dots
    int HasJustLeft =
        -1;  // arrow: who taps twice by habit means it, not its neighbour, which could cost a life
};

/// Which arrow is meant: the nearest one, if any is in reach. Lines may lie closer than a finger is wide, so
/// one that may leave is preferred to a blocked one that is a little nearer. None: -1.
int FindMeantArrow(const ReleaseRules& rules, const Aim& aim);

}  // namespace gameplay
