#pragma once

#include "engine/tween/Sequence.h"

#include <functional>
#include <vector>

namespace banners {

/// The numbers that a counter shows while it counts up. If there are more than `limit`, some are left out
/// evenly. The last one is always `to`.
std::vector<int> CountSteps(int from, int to, int limit = 9);

/// Shows the numbers quickly one after another. If it is stopped, it shows the last one.
engine::Sequence CountUp(
    const engine::Tracked& owner, int from, int to, const std::function<void(int)>& show);

}  // namespace banners
