#pragma once

namespace banners {

/// Teaches templates and the asset cache what this module has.
void RegisterTypes();

}  // namespace banners
