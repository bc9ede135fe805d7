#pragma once

namespace services {

/// Players are about to be shown, maybe dozens of them. A worker draws all pictures that they can have, so
/// that no frame has to when they scroll into view.
void DrawAvatarsAhead();

}  // namespace services
