#pragma once

#include <memory>

namespace engine {

/// Draws the game's own pictures and Latin letters on another thread, and keeps them. Otherwise each screen
/// would stop a slow phone when it opens for the first time. Ends early when `playing` is gone.
void DrawAhead(std::weak_ptr<const void> playing);

}  // namespace engine
