#pragma once

namespace gameplay {

/// Teaches templates and the asset cache what this module has.
void RegisterTypes();

}  // namespace gameplay
