#include "engine/layout/RowColumn.h"

#include <algorithm>

namespace engine {

void LineGroup::Fields(Visitor& visit) {
    LayoutGroup::Fields(visit);
    VISIT(Spacing, Align, ControlWidth, ControlHeight, ExpandWidth, ExpandHeight);
}

LayoutWishes LineGroup::Asked(Axis axis, const LayoutChild& child) const {
    LayoutWishes asked = child.Along(axis);
    if (!Controls(axis)) {
        const float size = Part(child.Rect->Size(), axis);
        asked = {size, size, 0};
    }
    if (Expands(axis)) asked.Flexible = std::max(asked.Flexible, 1.0f);
    return asked;
}

LayoutWishes LineGroup::Sum(Axis axis, std::span<const LayoutChild> children) const {
    LayoutWishes sum{0, 0, 0};
    for (const LayoutChild& child : children) {
        const LayoutWishes asked = Asked(axis, child);
        sum.Min += asked.Min;
        sum.Preferred += asked.Preferred;
        sum.Flexible += asked.Flexible;
    }
    return sum;
}

LayoutWishes LineGroup::Measure(Axis axis, std::span<const LayoutChild> children) {
    LayoutWishes whole{0, 0, 0};
    float around = PaddingAlong(axis);
    if (axis == _along) {
        whole = Sum(axis, children);
        if (!children.empty()) around += Spacing * static_cast<float>(children.size() - 1);
    } else {
        for (const LayoutChild& child : children) {
            const LayoutWishes asked = Asked(axis, child);
            whole.Min = std::max(whole.Min, asked.Min);
            whole.Preferred = std::max(whole.Preferred, asked.Preferred);
            whole.Flexible = std::max(whole.Flexible, asked.Flexible);
        }
    }
    return {whole.Min + around, whole.Preferred + around, whole.Flexible};
}

void LineGroup::Place(Axis axis, std::span<const LayoutChild> children) {
    if (children.empty()) return;
    if (axis == _along) {
        PlaceAlong(children);
    } else {
        PlaceAcross(axis, children);
    }
}

void LineGroup::PlaceAlong(std::span<const LayoutChild> children) {
    const LayoutWishes sum = Sum(_along, children);
    const float room = InnerLength(_along) - Spacing * static_cast<float>(children.size() - 1);
    const float surplus = room - sum.Preferred;
    const float align = Part(Align, _along);
    const float growth = surplus > 0 && sum.Flexible > 0 ? surplus / sum.Flexible : 0;
    const float between = sum.Preferred - sum.Min;  // how much the children can shrink
    const float kept = surplus >= 0 || between <= 0 ? 1 : Clamp01((room - sum.Min) / between);

    float at = PaddingBefore(_along);
    if (surplus > 0 && sum.Flexible <= 0) at += surplus * align;
    for (const LayoutChild& child : children) {
        const LayoutWishes asked = Asked(_along, child);
        const float slot = Lerp(asked.Min, asked.Preferred, kept) + asked.Flexible * growth;
        const float size = Controls(_along) ? slot : asked.Min;
        Pin(*child.Rect, _along, at + (slot - size) * align, size);
        at += slot + Spacing;
    }
}

void LineGroup::PlaceAcross(Axis axis, std::span<const LayoutChild> children) {
    const float room = InnerLength(axis);
    for (const LayoutChild& child : children) {
        const LayoutWishes asked = Asked(axis, child);
        const float wanted = asked.Flexible > 0 ? room : std::min(asked.Preferred, room);
        const float size = Controls(axis) ? std::max(asked.Min, wanted) : asked.Min;
        Pin(*child.Rect, axis, PaddingBefore(axis) + (room - size) * Part(Align, axis), size);
    }
}

}  // namespace engine
