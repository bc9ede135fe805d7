#pragma once

namespace awards {

/// Teaches templates, the asset cache and `./fletch record` what this module has.
void RegisterTypes();

}  // namespace awards
