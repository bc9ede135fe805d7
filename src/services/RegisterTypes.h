#pragma once

namespace services {

/// Teaches templates and the asset cache what this module has.
void RegisterTypes();

}  // namespace services
