#pragma once

#include "engine/tween/Sequence.h"

#include <functional>
#include <vector>

namespace banners {

/// The numbers that a counter shows while it counts up. If there are more than `limit` numbers, some are left
/// out evenly. The last one is always `to`.
std::vector<int> CountSteps(int from, int to, int limit = 9);

/// Calls `show` quickly with one number after another. If the counting is stopped, it ends with the last
/// number.
engine::Sequence CountUp(
    const engine::Tracked& owner, int from, int to, const std::function<void(int)>& show);

}  // namespace banners
