#pragma once

namespace banners {

/// Registers this module's types for templates and the asset cache.
void RegisterTypes();

}  // namespace banners
