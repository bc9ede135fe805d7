#pragma once

#include "engine/input/PointerEvents.h"

#include <vector>

namespace engine {

/// A graphic at a point of the screen.
struct Hit {
    engine::Node* Node = nullptr;
    bool IsInteractable = true;  // false if a `CanvasGroup` above it switches buttons off
};

/// All graphics at this point that take touches, the topmost first.
std::vector<Hit> HitTest(Vec2 pixels);

}  // namespace engine
