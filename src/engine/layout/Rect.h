#pragma once

#include "engine/base/EnumNames.h"
#include "engine/scene/Node.h"

#include <array>

namespace engine {

/// Where the rectangle's edges are attached to its parent, as shares of the parent's size. Files write min x,
/// min y, max x, max y.
struct Anchors {
    Vec2 Min{0.5f, 0.5f};
    Vec2 Max{0.5f, 0.5f};
    constexpr bool operator==(const Anchors&) const = default;
};
template <>
struct ValueTypeOf<Anchors> : FloatsType<Anchors> {};

enum class Axis;
enum class Edge { Left, Right, Top, Bottom };
AsWritten Names(Edge);

/// The rectangle of an interface node. Its size and place are computed from its parent's whenever they are
/// read:
///   size = parent's size * (Anchors.Max - Anchors.Min) + SizeDelta
/// Setting Anchors or Pivot doesn't change Pos and SizeDelta. A negative size mirrors what is drawn.
class Rect final : public Component, public Placement {
public:
    void Fields(Visitor& visit);

    engine::Anchors Anchors;
    Vec2 Pivot{0.5f, 0.5f};
    /// The place of the pivot, measured from the anchors. If these are apart, it is measured from the point
    /// that divides the way between them as the pivot divides the rectangle.
    Vec2 Pos;
    Vec2 SizeDelta;  // added to the size between the anchors

    Vec2 Size() const;
    float Width() const { return Size().X; }
    float Height() const { return Size().Y; }
    /// The rectangle in its node's own space, where the pivot is the origin.
    engine::Box Box() const;
    Vec2 ParentSize() const;  // 0 if the parent has no rectangle

    /// Set width or height without changing the anchors.
    void SetWidth(float width) { SizeDelta.X = width - ParentSize().X * (Anchors.Max.X - Anchors.Min.X); }
    void SetHeight(float height) { SizeDelta.Y = height - ParentSize().Y * (Anchors.Max.Y - Anchors.Min.Y); }
    void SetLength(Axis axis, float length);  // width or height
    void SetSize(Vec2 size);
    /// Attaches the rectangle to one edge of the parent, at the distance `inset`, with the width or height
    /// `size`.
    void PinTo(Edge edge, float inset, float size);
    /// The distance of one of the rectangle's edges from an edge of the parent, into the parent. Both must be
    /// horizontal or both vertical. Throws if there is no parent with a rectangle.
    float GetInsetFromParentEdge(Edge edge, Edge parentEdge) const;
    /// Moves the rectangle so that its edge has this distance from the same edge of the parent. The anchors
    /// and the size stay.
    void SetInsetFromParentEdgeWithCurrentAnchors(Edge edge, float inset);
    /// Moves the pivot, but not the rectangle.
    void SetPivot(Vec2 pivot);
    /// Makes the rectangle cover its parent.
    void Fill();

    /// How far the rectangle's corners lie from those of its anchors: `OffsetMin` for the lower left corner,
    /// `OffsetMax` for the upper right one.
    Vec2 OffsetMin() const { return Pos - SizeDelta * Pivot; }
    Vec2 OffsetMax() const { return Pos + SizeDelta * (Vec2{1, 1} - Pivot); }
    void SetOffsets(Vec2 min, Vec2 max);

    /// The places of the rectangle's corners in the world. Their order is that of the rectangle before its
    /// node is turned: bottom left, top left, top right, bottom right.
    std::array<Vec2, 4> WorldCorners() const;

    Vec2 PlacedAt() const override;
    void PlaceAt(Vec2 position) override;

private:
    const Rect* ParentRect() const;
};

/// The rectangle of a node. Throws if it has none.
Rect& RectOf(const Node& node);

}  // namespace engine
