#include "engine/input/HitTest.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Masks.h"
#include "engine/draw/Walk.h"

#include <algorithm>

namespace engine {

namespace {

// Whether a rectangle contains a point. The point is moved into the rectangle's own space, so that mirrored
// and turned rectangles work, too.
bool Contains(const Rect& rect, const Matrix& world, Vec2 point) {
    return world.Determinant() != 0 && rect.Box().Contains(world.Inverse() * point);
}

bool LetsThrough(const ShapeMask& mask, Vec2 point) {
    return mask.Inverted || Contains(RectOf(mask.GetNode()), mask.GetNode().WorldMatrix(), point);
}

}  // namespace

Hit HitTest(Vec2 pixels) {
    const Vec2 point = ScreenToWorld(pixels);
    const auto drawn = WalkInterface();
    for (auto at = drawn.rbegin(); at != drawn.rend(); ++at) {
        if (!at->Graphic->Touchable || !at->TakesTouches) continue;
        if (at->Clip && !at->Clip->Contains(point)) continue;
        if (!Contains(at->Graphic->RectNow(), at->World, point)) continue;
        const bool isMasked =
            std::ranges::any_of(at->Masks, [&](const ShapeMask* mask) { return !LetsThrough(*mask, point); });
        if (!isMasked) return {&at->Graphic->GetNode(), at->IsInteractable};
    }
    return {};
}

}  // namespace engine
