#include "gameplay/levels/LevelDataValidator.h"

#include "engine/base/Format.h"

#include <algorithm>
#include <map>
#include <set>

namespace gameplay {

namespace {

using engine::Format;
using Dot = LevelDataValidator::Dot;
using Errors = std::vector<std::string>;

/// The corners of an arrow: the complete pairs of its positions.
std::vector<Dot> Joints(const ArrowData& arrow) {
    std::vector<Dot> joints;
    for (std::size_t i = 0; i + 1 < arrow.Positions.size(); i += 2) {
        joints.push_back({arrow.Positions[i], arrow.Positions[i + 1]});
    }
    return joints;
}

/// The dots of an arrow; empty if it isn't a path.
std::vector<Dot> Cells(const ArrowData& arrow) {
    if (arrow.Positions.size() % 2 != 0) return {};
    return LevelDataValidator::ExpandAxisAlignedPath(Joints(arrow), true);
}

std::string List(const std::vector<Dot>& dots, std::size_t most) {
    std::string text;
    for (std::size_t i = 0; i < std::min(most, dots.size()); ++i) {
        text += Format(i == 0 ? "({0},{1})" : ", ({0},{1})", dots[i].X, dots[i].Y);
    }
    if (dots.size() > most) text += Format(", and {0} more", dots.size() - most);
    return text;
}

void CheckSide(const char* name, std::int32_t side, Errors& errors) {
    if (side < 1) errors.push_back(Format("{0} must be >= 1, actual: {1}", name, side));
    if (side > LevelData::MaxFieldSide) {
        errors.push_back(Format("{0} must be <= {1}, actual: {2}", name, LevelData::MaxFieldSide, side));
    }
}

void CheckArrow(const LevelData& data, std::size_t i, Errors& errors) {
    const ArrowData& arrow = data.Arrows[i];
    const std::int32_t width = data.FieldWidth, height = data.FieldHeight;
    if (!arrow.State.IsKnown()) {
        errors.push_back(
            Format("Arrow[{0}] has invalid state value {1}", i, static_cast<std::int32_t>(arrow.State)));
    }
    if (arrow.Positions.empty()) {
        errors.push_back(Format("Arrow[{0}] Positions is null", i));
        return;
    }
    const bool isEven = arrow.Positions.size() % 2 == 0;
    if (!isEven) {
        errors.push_back(
            Format("Arrow[{0}] Positions has odd length {1}; coordinate pairs must be even-length",
                i,
                arrow.Positions.size()));
    }
    const std::size_t joints = arrow.Positions.size() / 2;
    const auto joint = [&](std::size_t k) { return Dot{arrow.Positions[2 * k], arrow.Positions[2 * k + 1]}; };
    int valid = 0;
    for (std::size_t k = 0; k < joints; ++k) {
        const auto [x, y] = joint(k);
        if (x < 1 || y < 1) {
            errors.push_back(
                Format("Arrow[{0}] pair#{1} has non-positive coordinates ({2},{3}); values must be >= 1",
                    i,
                    k,
                    x,
                    y));
        } else if (width >= 1 && height >= 1 && (x > width || y > height)) {
            errors.push_back(
                Format("Arrow[{0}] pair#{1} out of bounds ({2},{3}); expected within [1..{4}]x[1..{5}]",
                    i,
                    k,
                    x,
                    y,
                    width,
                    height));
        } else {
            ++valid;
        }
    }
    if (valid < 2) {
        errors.push_back(Format(
            "Arrow[{0}] has less than two valid points (valid pairs: {1}); cannot form a path", i, valid));
    }
    for (std::size_t j = 0; isEven && j + 1 < joints; ++j) {
        const Dot from = joint(j), to = joint(j + 1);
        if (from == to) {
            errors.push_back(Format(
                "Arrow[{0}] segment#{1}->{2} has zero length at ({3},{4})", i, j, j + 1, from.X, from.Y));
        } else if (from.X != to.X && from.Y != to.Y) {
            errors.push_back(Format("Arrow[{0}] segment#{1}->{2} is not axis-aligned: ({3},{4})->({5},{6})",
                i,
                j,
                j + 1,
                from.X,
                from.Y,
                to.X,
                to.Y));
        }
    }
}

Errors CheckRecord(const LevelData& data) {
    Errors errors;
    CheckSide("FieldWidth", data.FieldWidth, errors);
    CheckSide("FieldHeight", data.FieldHeight, errors);
    if (!data.Difficulty.IsKnown()) {
        errors.push_back(Format("Difficulty value {0} is not a defined {1}",
            static_cast<int>(data.Difficulty),
            "LevelDifficulty"));
    }
    if (data.Arrows.empty()) errors.push_back("Arrows list is null");
    for (std::size_t i = 0; i < data.Arrows.size(); ++i) CheckArrow(data, i, errors);
    return errors;
}

}  // namespace

Errors LevelDataValidator::Validate(const LevelData* data) {
    if (!data) return {"LevelData is null"};
    Errors errors = CheckRecord(*data);
    if (!errors.empty()) return errors;
    ReleaseRules rules(*data);
    if (rules.HasOverlaps()) ValidateNoIntersections(*data, errors);
    if (errors.empty()) ValidateNoSelfBlockingHeads(rules, errors);
    std::string error;
    if (errors.empty() && !IsLevelPassable(std::move(rules), error)) errors.push_back(error);
    return errors;
}

std::vector<Dot> LevelDataValidator::ExpandAxisAlignedPath(
    std::span<const Dot> joints, bool skipSegmentStartsAfterFirst) {
    std::vector<Dot> cells;
    for (std::size_t i = 0; i + 1 < joints.size(); ++i) {
        const Dot from = joints[i], to = joints[i + 1];
        if (from.X != to.X && from.Y != to.Y) continue;
        const Dot low = std::min(from, to), high = std::max(from, to);
        const std::int64_t steps = std::int64_t{high.X} - low.X + high.Y - low.Y;
        if (steps >= LevelData::MaxFieldSide) continue;  // this segment is longer than any field
        const Dot step{high.X > low.X, high.Y > low.Y};
        for (std::int32_t k = 0; k <= steps; ++k) {
            const Dot cell{low.X + step.X * k, low.Y + step.Y * k};
            if (skipSegmentStartsAfterFirst && i > 0 && cell == from) continue;
            cells.push_back(cell);
        }
    }
    return cells;
}

void LevelDataValidator::ValidateNoIntersections(const LevelData& data, Errors& errors) {
    std::map<Dot, std::set<std::size_t>> cover;
    std::vector<Dot> order;  // the dots in the order in which they were first covered
    for (std::size_t i = 0; i < data.Arrows.size(); ++i) {
        std::vector<Dot> repeated;
        for (const Dot cell : Cells(data.Arrows[i])) {
            auto& arrows = cover[cell];
            if (arrows.empty()) order.push_back(cell);
            const bool isNew = arrows.insert(i).second;
            if (!isNew && std::ranges::find(repeated, cell) == repeated.end()) {
                repeated.push_back(cell);
            }
        }
        if (repeated.empty()) continue;
        errors.push_back(
            Format("Arrow[{0}] self-intersects at {1} cell(s): ", i, repeated.size()) + List(repeated, 5));
    }

    std::map<std::pair<std::size_t, std::size_t>, std::vector<Dot>> shared;
    for (const Dot cell : order) {
        const auto& arrows = cover[cell];
        for (auto a = arrows.begin(); a != arrows.end(); ++a) {
            for (auto b = std::next(a); b != arrows.end(); ++b) shared[{*a, *b}].push_back(cell);
        }
    }
    for (const auto& [pair, cells] : shared) {
        errors.push_back(
            Format("Arrows [{0},{1}] intersect at {2} cell(s): ", pair.first, pair.second, cells.size()) +
            List(cells, 10));
    }
}

void LevelDataValidator::ValidateNoSelfBlockingHeads(const ReleaseRules& rules, Errors& errors) {
    for (int i = 0; i < rules.ArrowCount(); ++i) {
        const auto dot = rules.FindOwnBody(i);
        if (!dot) continue;
        errors.push_back(Format("Arrow[{0}] forms a self-loop: head looks at its own body at ({1},{2})",
            i,
            dot->X + 1,
            dot->Y + 1));
    }
}

bool LevelDataValidator::IsLevelPassable(ReleaseRules rules, std::string& error) {
    constexpr int mostReasons = 10;
    for (bool isMoving = true; isMoving;) {
        isMoving = false;
        for (int i = 0; i < rules.ArrowCount(); ++i) {
            if (!rules.CanLeave(i)) continue;
            rules.Remove(i);
            isMoving = true;
        }
    }
    error.clear();
    if (rules.IsEmpty()) return true;
    std::string remaining, reasons;
    int count = 0;
    for (int i = 0; i < rules.ArrowCount(); ++i) {
        if (!rules.IsOnField(i)) continue;
        remaining += (count > 0 ? "," : "") + std::to_string(i);
        if (++count > mostReasons) continue;
        const auto blocker = rules.FindBlocker(i);
        reasons += Format("\n - Arrow[{0}] blocked at ({1},{2}) by Arrow[{3}]",
            i,
            blocker->Dot.X + 1,
            blocker->Dot.Y + 1,
            blocker->Arrow);
    }
    error = "Level is not passable: no sequence to release all arrows. Remaining arrows: [" + remaining + "]";
    if (count > mostReasons) error += Format(" (showing {0} of {1})", mostReasons, count);
    error += ". Reasons:" + reasons;
    return false;
}

}  // namespace gameplay
