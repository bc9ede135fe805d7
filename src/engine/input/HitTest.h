#pragma once

#include "engine/input/PointerEvents.h"

#include <vector>

namespace engine {

class Graphic;

/// A graphic below a point of the screen.
struct Hit {
    engine::Node* Node = nullptr;
    engine::Graphic* Graphic = nullptr;
    bool IsInteractable = true;  // no group above it switched presses off
};

/// All touchable graphics there, the topmost first. What can't be touched isn't among them.
std::vector<Hit> HitTest(Vec2 pixels);
/// The same also where touches don't get in yet, but nothing that is hardly seen: what the player means.
std::vector<Hit> SeenAt(Vec2 pixels);

}  // namespace engine
