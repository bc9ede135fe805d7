#pragma once

#include "engine/tween/Sequence.h"

#include <functional>
#include <vector>

namespace banners {

/// The numbers that a counter shows on its way up: each one, or so many of them, evenly spread. The last is
/// always the end.
std::vector<int> CountSteps(int from, int to, int limit = 9);

/// Shows them one after another, quickly. Cut short, it shows the end.
engine::Sequence CountUp(
    const engine::Tracked& owner, int from, int to, const std::function<void(int)>& show);

}  // namespace banners
