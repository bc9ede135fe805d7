#pragma once

namespace ui {

/// Teaches templates and the asset cache what this module has.
void RegisterTypes();

}  // namespace ui
