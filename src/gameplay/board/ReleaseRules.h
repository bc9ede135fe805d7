#pragma once

#include "gameplay/records/LevelData.h"

#include <optional>
#include <span>
#include <vector>

namespace gameplay {

/// A dot of the field. Columns and rows count from 0 here, row 0 on top.
struct GridIndex {
    int X = 0, Y = 0;
    bool operator==(const GridIndex&) const = default;
    GridIndex operator+(GridIndex o) const { return {X + o.X, Y + o.Y}; }
};

/// The arrows of a level as they lie on the field, and the rule of the game: an arrow may leave when no other
/// arrow that is still there lies on the straight way from its head to the edge.
///
/// An arrow that can't be placed (fewer than two corners, a corner off the field, no straight last segment)
/// is left out and counts as gone. An arrow is named by its number in the level's list.
class ReleaseRules {
public:
    struct Blocker {
        int Arrow = 0;
        GridIndex Dot;  // where it bars the way
    };

    /// Arrows that the level holds as solved are gone from the start. A field of unsound size has no arrows.
    explicit ReleaseRules(const LevelData& level);

    int Width() const { return _width; }
    int Height() const { return _height; }
    bool Contains(GridIndex dot) const {
        return dot.X >= 0 && dot.X < _width && dot.Y >= 0 && dot.Y < _height;
    }

    int ArrowCount() const { return static_cast<int>(_arrows.size()); }  // with those left out
    bool IsPlaced(int arrow) const { return _arrows[arrow].DotCount > 0; }
    /// The dots that a placed arrow covers, from tail to head, corners once.
    std::span<const GridIndex> Dots(int arrow) const {
        return {_dots.data() + _arrows[arrow].FirstDot, _arrows[arrow].DotCount};
    }
    std::span<const GridIndex> Dots() const { return _dots; }  // of all arrows
    /// One step: (0, -1) is up.
    GridIndex HeadDirection(int arrow) const { return _arrows[arrow].Direction; }
    /// The dots before the head, up to the edge.
    std::vector<GridIndex> Ray(int arrow) const;

    /// The first arrow in the way. An arrow's own dots never bar it.
    std::optional<Blocker> FindBlocker(int arrow) const;
    /// The first of its own dots that lies before its head: no sound arrow has one.
    std::optional<GridIndex> FindOwnBody(int arrow) const;
    /// Whether a dot is covered twice. Sound levels have none such.
    bool HasOverlaps() const { return _hasOverlaps; }
    bool CanLeave(int arrow) const { return IsOnField(arrow) && StepsToBlocker(arrow) == 0; }
    /// All that may leave now, in level order.
    std::vector<int> Releasable() const;

    bool IsOnField(int arrow) const { return _arrows[arrow].IsOnField; }
    bool IsEmpty() const { return _left == 0; }
    /// Takes an arrow off the field, whether or not it may leave by the rule.
    void Remove(int arrow);

private:
    struct Arrow {
        std::uint32_t FirstDot = 0, DotCount = 0;  // in _dots
        GridIndex Direction;
        int Head = 0, Next = 0, ToEdge = 0;  // the way before it in _owners: start, step, number of steps
        bool IsOnField = false;
    };

    static constexpr int NoArrow = -1;
    bool CanBePlaced(const ArrowData& data) const;
    void Place(int arrow, const ArrowData& data);
    void Cover(GridIndex dot, int arrow);
    std::size_t IndexOf(GridIndex dot) const { return static_cast<std::size_t>(dot.Y) * _width + dot.X; }
    /// How far before the head the first dot lies whose owner fits; 0 for none.
    template <class P>
    int StepsTo(int arrow, P fits) const;
    int StepsToBlocker(int arrow) const;
    GridIndex DotAhead(int arrow, int steps) const;

    int _width = 0, _height = 0;
    int _left = 0;
    bool _hasOverlaps = false;
    std::vector<Arrow> _arrows;
    std::vector<GridIndex> _dots;  // of all arrows, one after another
    std::vector<int> _owners;      // by dot; where arrows of a faulty level overlap, the last one
};

}  // namespace gameplay
