#include "engine/draw/Walk.h"

#include "engine/base/Log.h"
#include "engine/base/Singletons.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Masks.h"
#include "engine/scene/Scenes.h"

#include <algorithm>
#include <limits>
#include <unordered_map>

namespace engine {

namespace {

/// What this file needs to know about a component's class. Kept for each class, because `dynamic_cast` takes
/// time.
struct Role {
    bool IsCanvas, IsGroup, IsClip, IsMask, IsGate, IsVisual, IsGraphic;
    bool IsAny() const { return IsCanvas || IsGroup || IsClip || IsMask || IsGate || IsVisual; }
};

class Roles {
public:
    const Role& Of(Component& component) {
        const ComponentClass* type = &ComponentClass::Of(component);
        const auto [at, isNew] = _roles.try_emplace(type);
        if (isNew) {
            at->second = {dynamic_cast<Canvas*>(&component) != nullptr,
                dynamic_cast<CanvasGroup*>(&component) != nullptr,
                dynamic_cast<ClipRect*>(&component) != nullptr,
                dynamic_cast<ShapeMask*>(&component) != nullptr,
                dynamic_cast<TouchGate*>(&component) != nullptr,
                dynamic_cast<Visual*>(&component) != nullptr,
                dynamic_cast<Graphic*>(&component) != nullptr};
        }
        return at->second;
    }

private:
    std::unordered_map<const ComponentClass*, Role> _roles;
};

// Visuals outside all canvases belong to the world. They are drawn after the interface.
constexpr int AfterInterface = std::numeric_limits<int>::max();

class Walker {
public:
    std::vector<WalkedVisual> Run(const std::vector<const Node*>& tops) {
        for (const Node* top : tops) {
            Place place;
            if (top->Parent()) place.World = top->Parent()->WorldMatrix();
            Visit(*top, place);
        }
        std::ranges::stable_sort(_found, [](auto& a, auto& b) { return a.Order < b.Order; });
        return std::move(_found);
    }

private:
    /// The values that a node inherits from those above it. The field `Visual` isn't used here.
    struct Place : WalkedVisual {
        bool IsInCanvas = false;
    };

    void Visit(const Node& node, Place place) {
        if (!node.Active()) return;
        place.World = place.World * node.LocalMatrix();
        // Clips, masks and other components that affect all below the node are read before its visuals,
        // whatever their order in the node is.
        const ClipRect* clip = nullptr;
        const ShapeMask* mask = nullptr;
        for (const auto& component : node.Components()) {
            const Role& role = _roles.Of(*component);
            if (!role.IsAny()) continue;
            if (role.IsGate && !dynamic_cast<TouchGate&>(*component).LetsTouchesIn()) {
                place.TakesTouches = false;
            }
            if (role.IsCanvas) {
                if (!component->Enabled()) return;
                place.IsInCanvas = true;
                const auto& canvas = static_cast<Canvas&>(*component);
                place.Order = canvas.Order.value_or(place.Order);
                if (canvas.Order || canvas.IsFree) {
                    place.Clip.reset();
                    place.Masks.clear();
                }
            }
            if (!component->Enabled()) continue;
            if (role.IsGroup) {
                const auto& group = static_cast<CanvasGroup&>(*component);
                place.Alpha *= Clamp01(group.Alpha);
                place.IsInteractable = place.IsInteractable && group.Interactable;
            }
            if (role.IsClip) clip = &static_cast<ClipRect&>(*component);
            if (role.IsMask) mask = &static_cast<ShapeMask&>(*component);
        }
        for (const auto& component : node.Components()) {
            const Role& role = _roles.Of(*component);
            if (!role.IsVisual || !component->Enabled()) continue;
            Add(static_cast<Visual&>(*component), role, place);
            _found.back().IsPainted = !role.IsGraphic || !mask || mask->ShowGraphic;
        }
        if (clip) AddClip(*clip, place);
        if (mask) place.Masks.push_back(mask);
        for (const auto& child : node.Children()) Visit(*child, place);
    }

    void Add(Visual& visual, const Role& role, const Place& place) {
        WalkedVisual& found = _found.emplace_back(place);
        found.Visual = &visual;
        if (role.IsGraphic) {
            found.Graphic = static_cast<Graphic*>(&visual);
        } else if (const auto order = visual.OwnOrder()) {
            found.Order = *order;
        } else if (!place.IsInCanvas) {
            found.Order = AfterInterface;
        }
    }

    static void AddClip(const ClipRect& clip, Place& place) {
        if (place.World.XY != 0 || place.World.YX != 0) {
            Log().Once(
                LogKind::Warning, "a turned rectangle clips by its bounding box: " + clip.GetNode().Path());
        }
        const Box own = RectOf(clip.GetNode()).Box();
        const Box box = Box::FromMinMax(own.Min() - clip.Around, own.Max() + clip.Around);
        const Vec2 corners[] = {place.World * box.Min(),
            place.World * Vec2{box.Min().X, box.Max().Y},
            place.World * box.Max(),
            place.World * Vec2{box.Max().X, box.Min().Y}};
        Vec2 min = corners[0], max = corners[0];
        for (const Vec2 corner : corners) {
            min = {std::min(min.X, corner.X), std::min(min.Y, corner.Y)};
            max = {std::max(max.X, corner.X), std::max(max.Y, corner.Y)};
        }
        const Box bounds = Box::FromMinMax(min, max);
        place.Clip = place.Clip ? place.Clip->Overlap(bounds) : bounds;
    }

    Roles& _roles = Singleton<Roles>();
    std::vector<WalkedVisual> _found;
};

}  // namespace

std::vector<WalkedVisual> WalkVisuals() {
    const auto tops = Scenes().Tops();
    return Walker().Run({tops.begin(), tops.end()});
}

std::vector<WalkedVisual> WalkVisuals(const Node& top) {
    return Walker().Run({&top});
}

std::vector<WalkedVisual> WalkInterface() {
    auto visuals = WalkVisuals();
    std::erase_if(visuals, [](const WalkedVisual& visual) { return !visual.Graphic; });
    return visuals;
}

}  // namespace engine
