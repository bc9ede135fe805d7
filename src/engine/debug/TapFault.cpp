#include "engine/debug/TapFault.h"

#include "engine/device/Device.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Walk.h"
#include "engine/input/HitTest.h"
#include "engine/input/Notify.h"
#include "engine/text/Label.h"

#include <algorithm>
#include <vector>

namespace engine {

namespace {

constexpr float Allowed = 4;  // units; no finger notices a smaller overlap

/// Something to see, or an invisible area that takes touches.
struct Part {
    engine::Graphic* Graphic;
    Node* Button;             // the one that it belongs to, if any
    Box Place;                // on the screen, in units
    std::optional<Box> Clip;  // the part of the screen in which it shows; none: everywhere

    bool IsAt(Vec2 point) const { return Place.Contains(point) && (!Clip || Clip->Contains(point)); }
};

Box OnScreen(const Box& world) {
    const float scale = Device().Scale();
    return Box::FromMinMax(WorldToScreen(world.Min()) / scale, WorldToScreen(world.Max()) / scale);
}

Part PartOf(const WalkedVisual& visual) {
    auto* label = dynamic_cast<Label*>(visual.Graphic);
    const Box own = label ? label->DrawnBounds() : visual.Graphic->RectNow().Box();
    return {visual.Graphic,
        Nearest<PointerClick>(&visual.Graphic->GetNode()),
        OnScreen(Box::FromMinMax(visual.World * own.Min(), visual.World * own.Max())),
        visual.Clip ? std::optional(OnScreen(*visual.Clip)) : std::nullopt};
}

bool IsIn(const Node* node, const Node* other) {
    while (node && node != other) node = node->Parent();
    return node != nullptr;
}

bool TakesFrom(const Part& area, const Part& face, const std::vector<Part>& seen) {
    if (!face.Button || IsIn(face.Button, area.Button) || IsIn(area.Button, face.Button)) return false;
    const Box shared = area.Place.Overlap(face.Place);
    if (std::min(shared.Width, shared.Height) <= Allowed) return false;
    // Not that of the part in view: where a list ends, there may be only the rim of a switch on its row.
    const Vec2 middle = shared.Center();
    if (HitTest(middle * Device().Scale()).Node != &area.Graphic->GetNode()) return false;
    const auto top =
        std::find_if(seen.rbegin(), seen.rend(), [&](const Part& part) { return part.IsAt(middle); });
    return top != seen.rend() && top->Button == face.Button;
}

}  // namespace

std::optional<TapFault> FindTapFault() {
    std::vector<Part> seen, invisible;
    for (const WalkedVisual& visual : WalkInterface()) {
        const Graphic& graphic = *visual.Graphic;
        if (visual.IsPainted && graphic.IsDrawn() && visual.Alpha * graphic.Color.A > 0.5f) {
            seen.push_back(PartOf(visual));
        } else if (graphic.Touchable && visual.TakesTouches) {
            invisible.push_back(PartOf(visual));
        }
    }
    const Vec2 screen = Device().Size() / Device().Scale();
    for (const Part& area : invisible) {
        // What covers the whole screen may close a popup when one taps beside it.
        const bool coversAll = area.Place.Width > screen.X - 1 && area.Place.Height > screen.Y - 1;
        if (!area.Button || coversAll) continue;
        for (const Part& face : seen) {
            if (!TakesFrom(area, face, seen)) continue;
            return TapFault{
                face.Button->Path() + " loses taps to " + area.Button->Path(), face.Place, area.Place};
        }
    }
    return {};
}

}  // namespace engine
