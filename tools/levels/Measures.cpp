#include "tools/levels/Measures.h"

#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "gameplay/board/ReleaseRules.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace tools {

namespace {

constexpr int Players = 16;
constexpr int TemptingDots = 3;  // with so many clear dots ahead an arrow looks free

bool LooksFree(const gameplay::ReleaseRules& rules, int arrow, gameplay::GridIndex blocker) {
    const gameplay::GridIndex head = rules.Dots(arrow).back();
    return std::abs(blocker.X - head.X) + std::abs(blocker.Y - head.Y) > TemptingDots;
}

}  // namespace

Measures Measure(const gameplay::LevelData& level) {
    const gameplay::ReleaseRules start(level);
    Measures measures;
    measures.Arrows = start.ArrowCount();
    for (int i = 0; i < start.ArrowCount(); ++i) measures.Dots += static_cast<int>(start.Dots(i).size());
    measures.FreeAtStart = static_cast<int>(start.Releasable().size());
    measures.IsPassable = true;

    engine::RandomSource random(1);
    int releases = 0;
    for (int player = 0; player < Players && measures.IsPassable; ++player) {
        gameplay::ReleaseRules rules = start;
        std::vector<int> left;
        for (int i = 0; i < rules.ArrowCount(); ++i) {
            if (rules.IsOnField(i)) left.push_back(i);
        }
        int narrow = 0;
        while (!left.empty()) {
            std::vector<int> free;
            int tempting = 0;
            for (const int arrow : left) {
                if (const auto blocker = rules.FindBlocker(arrow)) {
                    tempting += LooksFree(rules, arrow, blocker->Dot);
                } else {
                    free.push_back(arrow);
                }
            }
            if (free.empty()) {
                measures.IsPassable = false;
                break;
            }
            narrow = free.size() == 1 && left.size() > 3 ? narrow + 1 : 0;
            measures.LongestNarrow = std::max(measures.LongestNarrow, narrow);
            measures.Search += std::log2((left.size() + 1.0) / (free.size() + 1.0));
            measures.Temptation += static_cast<double>(tempting) / left.size();
            ++releases;
            const int chosen = free[random.Int(0, static_cast<int>(free.size()))];
            rules.Remove(chosen);
            std::erase(left, chosen);
        }
    }
    if (releases == 0) return measures;
    measures.Search /= releases;
    measures.Temptation /= releases;
    measures.Difficulty =
        9 * std::log2(measures.Arrows) + 4.4 * measures.Search + 9 * measures.Temptation - 2;
    return measures;
}

std::vector<std::string> FaultsOfPlay(const gameplay::LevelData& level, const Measures& measures) {
    std::vector<std::string> faults;
    if (!measures.IsPassable) faults.push_back("can't be finished");
    if (measures.FreeAtStart < std::min(3, measures.Arrows)) {
        faults.push_back(engine::Format("only {0} arrows are free at the start", measures.FreeAtStart));
    }
    if (measures.LongestNarrow > (measures.Difficulty < 50 ? 3 : 4)) {
        faults.push_back(
            engine::Format("{0} releases in a row with a single free arrow", measures.LongestNarrow));
    }
    const gameplay::ReleaseRules rules(level);
    for (int i = 0; i < rules.ArrowCount(); ++i) {
        const auto dots = rules.Dots(i);
        if (dots.size() < 3) {
            faults.push_back(engine::Format(
                "the arrow at column {0}, row {1} has only two dots", dots[0].X + 1, dots[0].Y + 1));
        }
    }
    return faults;
}

}  // namespace tools
