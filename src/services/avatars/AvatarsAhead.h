#pragma once

namespace services {

/// Draws all pictures of players on another thread, before a list with dozens of players opens. Otherwise
/// frames would have to draw them while the player scrolls.
void DrawAvatarsAhead();

}  // namespace services
