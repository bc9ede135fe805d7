#pragma once

#include "engine/input/PointerEvents.h"

#include <vector>

namespace engine {

class Graphic;

/// A graphic at a point of the screen.
struct Hit {
    engine::Node* Node = nullptr;
    engine::Graphic* Graphic = nullptr;
    bool IsInteractable = true;  // false if a `CanvasGroup` above it switches buttons off
};

/// All graphics at this point that take touches, the topmost first.
std::vector<Hit> HitTest(Vec2 pixels);
/// The graphics that the player sees at this point. Includes those that take no touches yet, but none that
/// are nearly transparent.
std::vector<Hit> SeenAt(Vec2 pixels);

}  // namespace engine
