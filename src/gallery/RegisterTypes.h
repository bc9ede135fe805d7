#pragma once

namespace gallery {

/// Teaches templates and the asset cache what this module has.
void RegisterTypes();

}  // namespace gallery
