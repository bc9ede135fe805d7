#pragma once

namespace screens {

/// Teaches templates and the asset cache what this module has.
void RegisterTypes();

}  // namespace screens
