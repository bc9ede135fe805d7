#include "gameplay/board/ReleaseRules.h"

namespace gameplay {

namespace {

int Sign(int value) {
    return (value > 0) - (value < 0);
}

}  // namespace

ReleaseRules::ReleaseRules(const LevelData& level) {
    _arrows.resize(level.Arrows.size());
    if (!level.HasSoundSize()) return;
    _width = level.FieldWidth;
    _height = level.FieldHeight;
    _owners.assign(static_cast<std::size_t>(_width) * _height, NoArrow);
    _dots.reserve(_owners.size());
    for (int i = 0; i < ArrowCount(); ++i) {
        if (!CanBePlaced(level.Arrows[i])) continue;
        Place(i, level.Arrows[i]);
        _arrows[i].IsOnField = IsPlaced(i) && level.Arrows[i].State != ArrowState::Solved;
        _left += _arrows[i].IsOnField;
    }
}

bool ReleaseRules::CanBePlaced(const ArrowData& data) const {
    const auto& corners = data.Positions;
    const std::size_t count = corners.size() / 2 * 2;
    if (count < 4) return false;
    for (std::size_t i = 0; i < count; i += 2) {
        if (corners[i] < 1 || corners[i] > _width || corners[i + 1] < 1 || corners[i + 1] > _height)
            return false;
    }
    // An arrow's last segment must be horizontal or vertical, and must have a length.
    return (corners[count - 4] == corners[count - 2]) != (corners[count - 3] == corners[count - 1]);
}

void ReleaseRules::Place(int number, const ArrowData& data) {
    Arrow& arrow = _arrows[number];
    arrow.FirstDot = static_cast<std::uint32_t>(_dots.size());
    GridIndex at{data.Positions[0] - 1, data.Positions[1] - 1};
    Cover(at, number);
    for (std::size_t i = 2; i + 1 < data.Positions.size(); i += 2) {
        const GridIndex to{data.Positions[i] - 1, data.Positions[i + 1] - 1};
        const GridIndex step{Sign(to.X - at.X), Sign(to.Y - at.Y)};
        arrow.Direction = step;
        if (step.X != 0 && step.Y != 0) Cover(at = to, number);  // a slanted segment covers its corners only
        while (at != to) Cover(at = at + step, number);
        // A hostile file could describe endless lines with a few numbers.
        if (_dots.size() > 2 * _owners.size()) {
            _dots.resize(arrow.FirstDot);
            return;
        }
    }
    arrow.DotCount = static_cast<std::uint32_t>(_dots.size()) - arrow.FirstDot;
    const auto [right, down] = arrow.Direction;
    arrow.Head = static_cast<int>(IndexOf(at));
    arrow.Next = down * _width + right;
    arrow.ToEdge = right > 0 ? _width - 1 - at.X : right < 0 ? at.X : down > 0 ? _height - 1 - at.Y : at.Y;
}

inline void ReleaseRules::Cover(GridIndex dot, int arrow) {
    int& owner = _owners[IndexOf(dot)];
    if (owner != NoArrow) _hasOverlaps = true;
    owner = arrow;
    _dots.push_back(dot);
}

std::vector<GridIndex> ReleaseRules::Ray(int arrow) const {
    std::vector<GridIndex> ray;
    for (int steps = 1; steps <= _arrows[arrow].ToEdge; ++steps) ray.push_back(DotAhead(arrow, steps));
    return ray;
}

template <class P>
int ReleaseRules::StepsTo(int number, P fits) const {
    const Arrow& arrow = _arrows[number];
    const int* owner = _owners.data() + arrow.Head;
    for (int step = 1; step <= arrow.ToEdge; ++step) {
        owner += arrow.Next;
        if (*owner != NoArrow && fits(*owner)) return step;
    }
    return 0;
}

int ReleaseRules::StepsToBlocker(int arrow) const {
    return StepsTo(arrow, [&](int owner) { return owner != arrow && IsOnField(owner); });
}

GridIndex ReleaseRules::DotAhead(int arrow, int steps) const {
    const GridIndex head = Dots(arrow).back(), way = HeadDirection(arrow);
    return {head.X + steps * way.X, head.Y + steps * way.Y};
}

std::optional<ReleaseRules::Blocker> ReleaseRules::FindBlocker(int arrow) const {
    const int steps = StepsToBlocker(arrow);
    if (steps == 0) return std::nullopt;
    const GridIndex dot = DotAhead(arrow, steps);
    return Blocker{_owners[IndexOf(dot)], dot};
}

std::optional<GridIndex> ReleaseRules::FindOwnBody(int arrow) const {
    const int steps = StepsTo(arrow, [&](int owner) { return owner == arrow; });
    return steps > 0 ? std::optional(DotAhead(arrow, steps)) : std::nullopt;
}

std::vector<int> ReleaseRules::Releasable() const {
    std::vector<int> arrows;
    for (int i = 0; i < ArrowCount(); ++i) {
        if (CanLeave(i)) arrows.push_back(i);
    }
    return arrows;
}

void ReleaseRules::Remove(int arrow) {
    if (!IsOnField(arrow)) return;
    _arrows[arrow].IsOnField = false;
    --_left;
}

}  // namespace gameplay
