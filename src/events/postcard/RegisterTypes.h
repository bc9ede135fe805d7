#pragma once

namespace events::postcard {

/// Registers this module's types for templates, the asset cache and `./fletch record`.
void RegisterTypes();

}  // namespace events::postcard
