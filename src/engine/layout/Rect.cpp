#include "engine/layout/Rect.h"

#include "engine/base/Format.h"
#include "engine/layout/LayoutSource.h"

#include <stdexcept>

namespace engine {

namespace {

bool IsHorizontal(Edge edge) {
    return edge == Edge::Left || edge == Edge::Right;
}

/// Whether the edge lies at the end of its axis, where the anchor is 1.
bool IsFar(Edge edge) {
    return edge == Edge::Right || edge == Edge::Top;
}

}  // namespace

void Rect::Fields(Visitor& visit) {
    VISIT(Anchors, Pivot, Pos);
    visit("size", SizeDelta);
}

Rect& RectOf(const Node& node) {
    if (auto* rect = node.Get<Rect>()) return *rect;
    throw std::logic_error("no rectangle on " + node.Path());
}

const Rect* Rect::ParentRect() const {
    const Node* parent = GetNode().Parent();
    return parent ? parent->Get<Rect>() : nullptr;
}

Vec2 Rect::ParentSize() const {
    const Rect* parent = ParentRect();
    return parent ? parent->Size() : Vec2{};
}

Vec2 Rect::Size() const {
    const Vec2 span = Anchors.Max - Anchors.Min;
    return span == Vec2{} ? SizeDelta : ParentSize() * span + SizeDelta;
}

engine::Box Rect::Box() const {
    const Vec2 size = Size();
    return {-(Pivot * size), size};
}

Vec2 Rect::PlacedAt() const {
    const Rect* parent = ParentRect();
    if (!parent) return Pos;
    const Vec2 size = parent->Size();
    const Vec2 span = Anchors.Max - Anchors.Min;
    return size * (Anchors.Min + span * Pivot - parent->Pivot) + Pos;
}

void Rect::PlaceAt(Vec2 position) {
    Pos += position - PlacedAt();
}

void Rect::SetLength(Axis axis, float length) {
    if (axis == Axis::Horizontal) {
        SetWidth(length);
    } else {
        SetHeight(length);
    }
}

void Rect::SetSize(Vec2 size) {
    SetWidth(size.X);
    SetHeight(size.Y);
}

void Rect::PinTo(Edge edge, float inset, float size) {
    const bool isAcross = IsHorizontal(edge);
    const bool isFar = IsFar(edge);
    const float pivot = isAcross ? Pivot.X : Pivot.Y;
    const float anchor = isFar ? 1.0f : 0.0f;
    const float pos = isFar ? -inset - size * (1 - pivot) : inset + size * pivot;
    if (isAcross) {
        Anchors.Min.X = Anchors.Max.X = anchor;
        SizeDelta.X = size;
        Pos.X = pos;
    } else {
        Anchors.Min.Y = Anchors.Max.Y = anchor;
        SizeDelta.Y = size;
        Pos.Y = pos;
    }
}

float Rect::GetInsetFromParentEdge(Edge edge, Edge parentEdge) const {
    if (!GetNode().Parent()) throw std::invalid_argument("RectTransform or its parent is null.");
    if (!ParentRect()) throw std::logic_error("Parent of RectTransform is not a RectTransform.");
    if (IsHorizontal(edge) != IsHorizontal(parentEdge)) {
        throw std::invalid_argument(
            Format("Invalid edge combination: Cannot calculate inset for {0} edge vs {1} edge. "
                   "Must both be horizontal or both be vertical.",
                NameOf(edge),
                NameOf(parentEdge)));
    }
    const Vec2 parent = ParentSize();
    const Vec2 place = IsFar(edge) ? OffsetMax() + parent * Anchors.Max : OffsetMin() + parent * Anchors.Min;
    const float at = IsHorizontal(edge) ? place.X : place.Y;
    if (!IsFar(parentEdge)) return at;
    return (IsHorizontal(edge) ? parent.X : parent.Y) - at;
}

void Rect::SetInsetFromParentEdgeWithCurrentAnchors(Edge edge, float inset) {
    const float way = inset - GetInsetFromParentEdge(edge, edge);
    (IsHorizontal(edge) ? Pos.X : Pos.Y) += IsFar(edge) ? -way : way;
}

void Rect::SetPivot(Vec2 pivot) {
    const Vec2 corner = WorldCorners()[0];
    Pivot = pivot;
    GetNode().SetWorldPosition(GetNode().WorldPosition() + corner - WorldCorners()[0]);
}

void Rect::Fill() {
    Anchors = {{0, 0}, {1, 1}};
    Pos = SizeDelta = {};
}

void Rect::SetOffsets(Vec2 min, Vec2 max) {
    SizeDelta = max - min;
    Pos = min + SizeDelta * Pivot;
}

std::array<Vec2, 4> Rect::WorldCorners() const {
    const Matrix world = GetNode().WorldMatrix();
    const engine::Box box = Box();
    const float right = box.X + box.Width, top = box.Y + box.Height;
    return {world * Vec2{box.X, box.Y},
        world * Vec2{box.X, top},
        world * Vec2{right, top},
        world * Vec2{right, box.Y}};
}

}  // namespace engine
