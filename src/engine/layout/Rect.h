#pragma once

#include "engine/scene/Node.h"

#include <array>

namespace engine {

/// Where a rectangle's edges hang in its parent, as shares of the parent's size. Written: min x, min y, max
/// x, max y.
struct Anchors {
    Vec2 Min{0.5f, 0.5f};
    Vec2 Max{0.5f, 0.5f};
    constexpr bool operator==(const Anchors&) const = default;
};
template <>
struct ValueTypeOf<Anchors> : FloatsType<Anchors> {};

enum class Edge { Left, Right, Top, Bottom };

/// The rectangle of an interface node. Its size and place follow from its parent's at every read:
///   size = parent's size * (Anchors.Max - Anchors.Min) + SizeDelta
/// Writing Anchors or Pivot leaves Pos and SizeDelta alone. A negative size draws mirrored.
class Rect final : public Component, public Placement {
public:
    void Fields(Visitor& visit);

    engine::Anchors Anchors;
    Vec2 Pivot{0.5f, 0.5f};
    Vec2 Pos;        // of the pivot, from the anchors' point
    Vec2 SizeDelta;  // added to the anchors' span

    Vec2 Size() const;
    float Width() const { return Size().X; }
    float Height() const { return Size().Y; }
    /// Around the pivot, which is the node's origin.
    engine::Box Box() const;
    Vec2 ParentSize() const;  // 0 without a parent that has a rectangle

    /// Keep the anchors.
    void SetWidth(float width) { SizeDelta.X = width - ParentSize().X * (Anchors.Max.X - Anchors.Min.X); }
    void SetHeight(float height) { SizeDelta.Y = height - ParentSize().Y * (Anchors.Max.Y - Anchors.Min.Y); }
    void SetSize(Vec2 size) { SetWidth(size.X), SetHeight(size.Y); }
    /// Hangs it on one edge of the parent, so far inside and so wide (or high).
    void PinTo(Edge edge, float inset, float size);
    /// Covers the parent.
    void Fill();

    /// From the anchors' corners to the rectangle's own.
    Vec2 OffsetMin() const { return Pos - SizeDelta * Pivot; }
    Vec2 OffsetMax() const { return Pos + SizeDelta * (Vec2{1, 1} - Pivot); }
    void SetOffsets(Vec2 min, Vec2 max);

    /// Bottom left, top left, top right, bottom right of its own space.
    std::array<Vec2, 4> WorldCorners() const;

    Vec2 PlacedAt() const override;
    void PlaceAt(Vec2 position) override;

private:
    const Rect* ParentRect() const;
};

/// The node's rectangle; throws if it has none.
Rect& RectOf(const Node& node);

}  // namespace engine
