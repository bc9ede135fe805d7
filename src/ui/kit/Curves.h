#pragma once

#include "engine/base/Curve.h"

namespace ui {

// How things move in the whole game, unless they have a reason of their own.

inline constexpr engine::Curve DefaultCurve{0.25f, 0.1f, 0.25f, 1};
/// Soft at both ends.
inline constexpr engine::Curve EaseBoth{0.42f, 0, 0.48f, 1};
/// Beyond its end, and back.
inline constexpr engine::Curve Pop{0.23f, 1.56f, 0.57f, 1.24f};

}  // namespace ui
