#pragma once

namespace core {

/// Teaches templates and the asset cache what this module has.
void RegisterTypes();

}  // namespace core
