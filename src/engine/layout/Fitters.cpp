#include "engine/layout/Fitters.h"

#include <cmath>

namespace engine {

void SizeFitter::Fields(Visitor& visit) {
    VISIT(Width, Height);
}

void SizeFitter::Fit(Axis axis, const LayoutWishes& own) {
    const engine::Fit fit = axis == Axis::Horizontal ? Width : Height;
    if (fit == Fit::Free) return;
    const float size = fit == Fit::Minimum ? own.Min : own.Preferred;
    Get<Rect>()->SetLength(axis, size);
}

void AspectFitter::Fields(Visitor& visit) {
    VISIT(Rule, Aspect);
}

float AspectFitter::Following(Axis axis) const {
    if (Aspect <= 0) return -1;
    const Vec2 size = Get<Rect>()->Size();
    if (Rule == AspectRule::WidthRules && axis == Axis::Vertical) return size.X / Aspect;
    if (Rule == AspectRule::HeightRules && axis == Axis::Horizontal) return size.Y * Aspect;
    return -1;
}

bool AspectFitter::Holds() const {
    const float width = Following(Axis::Horizontal);
    return width < 0 || std::abs(width - Get<Rect>()->Width()) < 0.01f;
}

LayoutWishes AspectFitter::Wishes(Axis axis) {
    return {-1, Following(axis), -1};
}

void AspectFitter::Fit(Axis axis, const LayoutWishes&) {
    if (Aspect <= 0) return;
    Rect& rect = *Get<Rect>();
    if (Rule == AspectRule::FitInside || Rule == AspectRule::Cover) {
        const Vec2 room = rect.ParentSize();
        const bool isWidthFull = (room.X / Aspect <= room.Y) == (Rule == AspectRule::FitInside);
        rect.Fill();
        rect.SetSize(isWidthFull ? Vec2{room.X, room.X / Aspect} : Vec2{room.Y * Aspect, room.Y});
        // The rectangle is in the center of its parent, wherever the pivot is.
        rect.Pos = (rect.Pivot - Vec2{0.5f, 0.5f}) * rect.SizeDelta;
    } else if (const float length = Following(axis); length >= 0) {
        rect.SetLength(axis, length);
    }
}

}  // namespace engine
