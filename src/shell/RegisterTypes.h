#pragma once

namespace shell {

/// Teaches templates what this module has.
void RegisterTypes();

}  // namespace shell
