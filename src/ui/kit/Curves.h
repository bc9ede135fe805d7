#pragma once

#include "engine/base/Curve.h"

namespace ui {

// The movement curves of the game. Use others only for a reason.

inline constexpr engine::Curve DefaultCurve{0.25f, 0.1f, 0.25f, 1};
/// A movement that starts and ends slowly.
inline constexpr engine::Curve EaseBoth{0.42f, 0, 0.48f, 1};
/// A movement that goes a little beyond its goal, and back to it.
inline constexpr engine::Curve Pop{0.23f, 1.56f, 0.57f, 1.24f};

}  // namespace ui
