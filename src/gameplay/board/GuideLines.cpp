#include "gameplay/board/GuideLines.h"

#include <algorithm>
#include <utility>

namespace gameplay {

std::vector<GuideLine> GuideLines(
    const ReleaseRules& rules, const std::function<bool(int arrow)>& isMistake) {
    std::vector<std::pair<GridIndex, int>> heads;
    for (int i = 0; i < rules.ArrowCount(); ++i) {
        if (rules.IsOnField(i)) heads.emplace_back(rules.Dots(i).back(), i);
    }
    std::ranges::sort(heads, {}, [](const auto& head) { return std::pair(head.first.X, head.first.Y); });

    std::vector<GuideLine> lines;
    std::vector<GridIndex> covered;
    for (const auto& [head, arrow] : heads) {
        if (std::ranges::find(covered, head) != covered.end()) continue;
        lines.push_back({arrow, isMistake(arrow)});
        if (!lines.back().IsMistake) continue;
        const auto ray = rules.Ray(arrow);
        covered.insert(covered.end(), ray.begin(), ray.end());
    }
    std::stable_partition(lines.begin(), lines.end(), [](const GuideLine& line) { return !line.IsMistake; });
    return lines;
}

}  // namespace gameplay
