#pragma once

#include "engine/draw/Graphic.h"

#include <optional>
#include <vector>

namespace engine {

class ShapeMask;

/// A visual with all values that it gets from the nodes above it.
struct WalkedVisual {
    engine::Visual* Visual = nullptr;
    engine::Graphic* Graphic = nullptr;  // the visual itself, if it belongs to the interface
    Matrix World;
    float Alpha = 1;                      // the alphas of all groups above it, multiplied
    std::optional<Box> Clip;              // nothing shows outside this box, in world units
    std::vector<const ShapeMask*> Masks;  // the outermost first
    bool TakesTouches = true;             // false if a `TouchGate` on or above its node blocks touches
    bool IsInteractable = true;           // false if a group on or above its node switches buttons off
    bool IsPainted = true;                // false for the shape of a mask that shouldn't show
    int Order = 0;                        // the order of the nearest canvas that has one, or the visual's own
};

/// All active visuals in the order of drawing: the last one is on top.
std::vector<WalkedVisual> WalkVisuals();
/// The visuals of one node and all below it.
std::vector<WalkedVisual> WalkVisuals(const Node& top);

/// All active graphics, without other visuals. Touches use the same list as drawing, so players touch what
/// they see.
std::vector<WalkedVisual> WalkInterface();

}  // namespace engine
