#pragma once

namespace events {

/// Teaches templates, the asset cache and `./fletch record` what this module has.
void RegisterTypes();

}  // namespace events
