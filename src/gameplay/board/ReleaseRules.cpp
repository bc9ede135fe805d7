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
    // A few numbers in a hostile file could describe lines that run to and fro for ever.
    std::size_t room = 2 * _owners.size();
    for (int i = 0; i < ArrowCount(); ++i) {
        _arrows[i] = Place(level.Arrows[i], room);
        room -= _arrows[i].Dots.size();
        for (GridIndex dot : _arrows[i].Dots) _owners[IndexOf(dot)] = i;
        _arrows[i].IsOnField = IsPlaced(i) && level.Arrows[i].State != ArrowState::Solved;
        _left += _arrows[i].IsOnField;
    }
}

ReleaseRules::Arrow ReleaseRules::Place(const ArrowData& data, std::size_t room) const {
    std::vector<GridIndex> corners;
    for (std::size_t i = 0; i + 1 < data.Positions.size(); i += 2) {
        const std::int32_t column = data.Positions[i], row = data.Positions[i + 1];
        if (column < 1 || column > _width || row < 1 || row > _height) return {};
        corners.push_back({column - 1, row - 1});
    }
    if (corners.size() < 2) return {};
    const GridIndex neck = corners[corners.size() - 2], head = corners.back();
    if ((neck.X == head.X) == (neck.Y == head.Y)) return {};  // slanted, or no length at all

    Arrow arrow;
    arrow.Direction = {Sign(head.X - neck.X), Sign(head.Y - neck.Y)};
    arrow.Dots.push_back(corners[0]);
    for (std::size_t i = 1; i < corners.size(); ++i) {
        const GridIndex from = corners[i - 1], to = corners[i];
        const GridIndex step{Sign(to.X - from.X), Sign(to.Y - from.Y)};
        const bool isSlanted = step.X != 0 && step.Y != 0;
        if (isSlanted) arrow.Dots.push_back(to);  // it covers its corners only
        for (GridIndex dot = from; dot != to && !isSlanted;) arrow.Dots.push_back(dot = dot + step);
        if (arrow.Dots.size() > room) return {};
    }
    return arrow;
}

std::vector<GridIndex> ReleaseRules::Ray(int arrow) const {
    std::vector<GridIndex> ray;
    if (!IsPlaced(arrow)) return ray;
    const GridIndex step = HeadDirection(arrow);
    for (GridIndex dot = Dots(arrow).back() + step; Contains(dot); dot = dot + step) ray.push_back(dot);
    return ray;
}

std::optional<ReleaseRules::Blocker> ReleaseRules::FindBlocker(int arrow) const {
    if (!IsPlaced(arrow)) return std::nullopt;
    const GridIndex step = HeadDirection(arrow);
    for (GridIndex dot = Dots(arrow).back() + step; Contains(dot); dot = dot + step) {
        const int owner = _owners[IndexOf(dot)];
        if (owner != NoArrow && owner != arrow && IsOnField(owner)) return Blocker{owner, dot};
    }
    return std::nullopt;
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
