#include "banners/wallets/Counting.h"

#include <algorithm>

namespace banners {

std::vector<int> CountSteps(int from, int to, int limit) {
    const int way = to - from, count = std::max(0, std::min(way, limit));
    std::vector<int> steps;
    for (int i = 1; i <= count; ++i) {
        steps.push_back(from + static_cast<int>(static_cast<long long>(way) * i / count));
    }
    return steps;
}

engine::Sequence CountUp(
    const engine::Tracked& owner, int from, int to, const std::function<void(int)>& show) {
    constexpr float interval = 0.05f;
    engine::Sequence counting(owner);
    float time = 0;
    for (const int step : CountSteps(from, to)) {
        counting.CallAt(time, [show, step] { show(step); });
        time += interval;
    }
    return counting.OnKill([show, to] { show(to); });
}

}  // namespace banners
