#pragma once

namespace shell {

/// Registers this module's components.
void RegisterTypes();

}  // namespace shell
