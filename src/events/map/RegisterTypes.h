#pragma once

namespace events::map {

/// Registers this module's types for templates, the asset cache and `./fletch record`.
void RegisterTypes();

}  // namespace events::map
