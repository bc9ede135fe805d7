#include "tools/levels/RecordCheck.h"

#include "engine/base/Format.h"
#include "gameplay/board/ReleaseRules.h"
#include "gameplay/levels/LevelDataValidator.h"

namespace tools {

namespace {

/// The place of the arrow's tail. Columns and rows count from 1.
std::string PlaceOf(const gameplay::ReleaseRules& rules, int arrow) {
    const gameplay::GridIndex tail = rules.Dots(arrow).front();
    return engine::Format("column {0}, row {1}", tail.X + 1, tail.Y + 1);
}

/// The reasons why some arrows can never leave. They are named by their places, because a drawing has no
/// numbers.
std::vector<std::string> FindKnots(gameplay::ReleaseRules rules) {
    std::vector<std::string> knots;
    for (int i = 0; i < rules.ArrowCount(); ++i) {
        if (rules.FindOwnBody(i))
            knots.push_back("the arrow at " + PlaceOf(rules, i) + " looks at its own line");
    }
    for (std::vector<int> free = rules.Releasable(); !free.empty(); free = rules.Releasable()) {
        for (const int arrow : free) rules.Remove(arrow);
    }
    if (rules.IsEmpty() || !knots.empty()) return knots;
    const auto next = [&](int arrow) { return rules.FindBlocker(arrow)->Arrow; };
    int first = 0;
    while (!rules.IsOnField(first)) ++first;
    // Each step leads to the arrow in the way. After so many steps it is an arrow of a closed ring.
    for (int i = 0; i < rules.ArrowCount(); ++i) first = next(first);
    std::string ring = "these arrows bar one another: " + PlaceOf(rules, first);
    for (int arrow = next(first); arrow != first; arrow = next(arrow)) ring += "; " + PlaceOf(rules, arrow);
    return {ring};
}

}  // namespace

std::vector<std::string> CheckRecord(const gameplay::LevelData& level) {
    const std::vector<std::string> faults = gameplay::LevelDataValidator::Validate(&level);
    const gameplay::ReleaseRules rules(level);
    bool isLaidOut = !rules.HasOverlaps();  // each arrow lies on the field, and on no other arrow
    for (int i = 0; i < rules.ArrowCount(); ++i) isLaidOut &= rules.IsPlaced(i);
    if (faults.empty() || !isLaidOut) return faults;
    const std::vector<std::string> knots = FindKnots(rules);
    return knots.empty() ? faults : knots;
}

}  // namespace tools
