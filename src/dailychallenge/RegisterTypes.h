#pragma once

namespace dailychallenge {

/// Teaches templates, the asset cache and `./fletch record` what this module has.
void RegisterTypes();

}  // namespace dailychallenge
