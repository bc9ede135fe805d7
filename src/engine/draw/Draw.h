#pragma once

namespace engine {

/// Starts drawing: adds its part of the frame, its types and its loaders. Called once at the start.
void StartDraw();

}  // namespace engine
