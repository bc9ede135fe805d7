#pragma once

namespace gallery {

/// Registers the windows that need no module above `ui`. The tests of `ui` use them, too.
void RegisterUiTypes();

}  // namespace gallery
