#pragma once

#include "gameplay/records/LevelData.h"

#include <optional>
#include <span>
#include <vector>

namespace gameplay {

/// A dot of the field. Here columns and rows count from 0, and row 0 is on top.
struct GridIndex {
    int X = 0, Y = 0;
    bool operator==(const GridIndex&) const = default;
    GridIndex operator+(GridIndex o) const { return {X + o.X, Y + o.Y}; }
};

/// The arrows of a level as they lie on the field, and the rule of the game: an arrow may leave if no other
/// arrow lies on the straight way from its head to the edge.
///
/// An arrow that can't be placed (fewer than two corners, a corner outside the field, no straight last
/// segment) is left out and counts as gone. An arrow is named by its number in the level's list.
class ReleaseRules {
public:
    struct Blocker {
        int Arrow = 0;
        GridIndex Dot;  // the dot where this arrow is in the way
    };

    /// Arrows that are solved in the level are gone from the start. A field with an impossible size has no
    /// arrows.
    explicit ReleaseRules(const LevelData& level);

    int Width() const { return _width; }
    int Height() const { return _height; }

    // The number of all arrows of the level, also of those that couldn't be placed.
    int ArrowCount() const { return static_cast<int>(_arrows.size()); }
    bool IsPlaced(int arrow) const { return _arrows[arrow].DotCount > 0; }
    /// The dots that a placed arrow covers, from tail to head. Each corner is there once.
    std::span<const GridIndex> Dots(int arrow) const {
        return {_dots.data() + _arrows[arrow].FirstDot, _arrows[arrow].DotCount};
    }
    std::span<const GridIndex> Dots() const { return _dots; }  // the dots of all arrows
    /// The direction of the arrow's head, as one step: (0, -1) is up.
    GridIndex HeadDirection(int arrow) const { return _arrows[arrow].Direction; }
    /// The dots between the arrow's head and the edge of the field.
    std::vector<GridIndex> Ray(int arrow) const;

    /// The first arrow in the way. An arrow's own dots never block it.
    std::optional<Blocker> FindBlocker(int arrow) const;
    /// The first of an arrow's own dots on the straight way from its head to the edge. Only a faulty arrow
    /// has one.
    std::optional<GridIndex> FindOwnBody(int arrow) const;
    /// Whether a dot is covered twice. That only happens in a faulty level.
    bool HasOverlaps() const { return _hasOverlaps; }
    bool CanLeave(int arrow) const { return IsOnField(arrow) && StepsToBlocker(arrow) == 0; }
    /// All arrows that may leave now, in level order.
    std::vector<int> Releasable() const;

    bool IsOnField(int arrow) const { return _arrows[arrow].IsOnField; }
    bool IsEmpty() const { return _left == 0; }
    /// Takes an arrow off the field, even if the rule wouldn't let it leave.
    void Remove(int arrow);

private:
    struct Arrow {
        std::uint32_t FirstDot = 0, DotCount = 0;  // the arrow's part of `_dots`
        GridIndex Direction;
        // The way from the arrow's head to the field's edge: the head's index in `_owners`, the difference
        // from one dot to the next, and the number of steps.
        int Head = 0, Next = 0, ToEdge = 0;
        bool IsOnField = false;
    };

    static constexpr int NoArrow = -1;
    bool CanBePlaced(const ArrowData& data) const;
    void Place(int arrow, const ArrowData& data);
    void Cover(GridIndex dot, int arrow);
    std::size_t IndexOf(GridIndex dot) const { return static_cast<std::size_t>(dot.Y) * _width + dot.X; }
    /// The number of steps from the arrow's head to the first dot with an arrow that `fits` accepts; 0 if
    /// there is none.
    template <class P>
    int StepsTo(int arrow, P fits) const;
    int StepsToBlocker(int arrow) const;
    GridIndex DotAhead(int arrow, int steps) const;

    int _width = 0, _height = 0;
    int _left = 0;
    bool _hasOverlaps = false;
    std::vector<Arrow> _arrows;
    std::vector<GridIndex> _dots;  // the dots of all arrows, one arrow after another
    std::vector<int> _owners;  // the arrow on each dot; the last one where arrows of a faulty level overlap
};

}  // namespace gameplay
