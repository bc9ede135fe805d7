#pragma once

#include "engine/base/Math.h"
#include "gameplay/board/ReleaseRules.h"

namespace gameplay {

// The two taps of a double tap are at most so many seconds and units apart.
constexpr double DoubleTapTime = 0.5;
constexpr float DoubleTapDistance = 15;

/// The place of a tap on the field.
struct Aim {
    engine::Vec2 Point;  // in columns and rows, as a GridIndex counts them
    float Distance = 0;  // units on the screen between neighbouring dots
    int HasJustLeft =
        -1;  // the arrow of the last tap: a double tap means it, not its neighbour, which could cost a life
};

/// The arrow that a tap means: the nearest one, or -1 if that is a whole dot away. Lines may lie closer
/// together than a finger is wide. So an arrow that may leave is preferred to a blocked one that is a little
/// nearer.
int FindMeantArrow(const ReleaseRules& rules, const Aim& aim);

}  // namespace gameplay
