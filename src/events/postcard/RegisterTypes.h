#pragma once

namespace events::postcard {

/// Teaches templates, the asset cache and `./fletch record` what this module has.
void RegisterTypes();

}  // namespace events::postcard
