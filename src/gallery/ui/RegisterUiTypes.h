#pragma once

namespace gallery {

/// What needs no module above `ui`, whose tests take these windows as examples.
void RegisterUiTypes();

}  // namespace gallery
