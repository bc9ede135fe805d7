#pragma once

namespace dailychallenge {

/// Registers this module's types for templates, the asset cache and `./fletch record`.
void RegisterTypes();

}  // namespace dailychallenge
