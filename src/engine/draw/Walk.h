#pragma once

#include "engine/draw/Graphic.h"

#include <functional>
#include <optional>
#include <vector>

namespace engine {

class ShapeMask;

/// A graphic with all that its place in the tree means for it.
struct WalkedGraphic {
    engine::Graphic* Graphic = nullptr;
    Matrix World;
    float Alpha = 1;          // of the groups above it
    std::optional<Box> Clip;  // in world space
    std::vector<const ShapeMask*>
        Masks;                   // from the outermost; shared lists would be the first thing to optimise
    bool TakesTouches = true;    // no group or receiver above it forbids it
    bool IsInteractable = true;  // no group above switched its controls off
};

/// All effective graphics of the interface in the order in which they are drawn: the last is on top.
/// Drawing and touching both follow this one list, so what is seen is what is hit.
std::vector<WalkedGraphic> WalkInterface();

}  // namespace engine
