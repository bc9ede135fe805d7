#pragma once

#include "engine/base/Curve.h"

namespace banners {

/// How banners and their strip move: off at once, a little too far, and back.
inline constexpr engine::Curve MoveCurve{0.13f, 0.63f, 0.12f, 1.21f};
/// For those that slide away: first a little backwards.
inline constexpr engine::Curve LeaveCurve{0.13f, -0.63f, 0.12f, 1.21f};

}  // namespace banners
