#pragma once

#include "engine/input/PointerEvents.h"

namespace engine {

/// What a finger touches at a point of the screen.
struct Hit {
    engine::Node* Node = nullptr;  // none if no graphic there takes touches
    bool IsInteractable = true;    // false if a `CanvasGroup` above it switches buttons off
};

/// Finds the topmost graphic at this point that takes touches.
Hit HitTest(Vec2 pixels);

}  // namespace engine
