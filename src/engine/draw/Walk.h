#pragma once

#include "engine/draw/Graphic.h"

#include <optional>
#include <vector>

namespace engine {

class ShapeMask;

/// Something visible with all that its place in the tree means for it.
struct WalkedVisual {
    engine::Visual* Visual = nullptr;
    engine::Graphic* Graphic = nullptr;  // the same, if it belongs to the interface
    Matrix World;
    float Alpha = 1;                      // of the groups above it
    std::optional<Box> Clip;              // in world space
    std::vector<const ShapeMask*> Masks;  // from the outermost
    bool TakesTouches = true;             // no group or receiver above it forbids it
    bool IsInteractable = true;           // no group above switched its controls off
    bool IsPainted = true;                // off for the shape of a mask that doesn't show it
    int Order = 0;                        // of the nearest canvas that has one
};

/// All that is effective and visible, in the order in which it is drawn: the last is on top.
std::vector<WalkedVisual> WalkVisuals();
/// The same for one node and what lies below it.
std::vector<WalkedVisual> WalkVisuals(const Node& top);

/// The graphics alone. Drawing and touching follow one list, so what is seen is what is hit.
std::vector<WalkedVisual> WalkInterface();

}  // namespace engine
