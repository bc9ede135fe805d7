#pragma once

namespace engine {

/// Starts drawing: its part of the frame, its types, its pictures. The app calls it.
void StartDraw();

}  // namespace engine
