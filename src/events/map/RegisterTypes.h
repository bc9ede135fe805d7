#pragma once

namespace events::map {

/// Teaches templates, the asset cache and `./fletch record` what this module has.
void RegisterTypes();

}  // namespace events::map
