#pragma once

namespace core {

/// Teaches templates the components of this module.
void RegisterTypes();

}  // namespace core
