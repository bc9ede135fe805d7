#pragma once

namespace gameplay {

/// Registers this module's components and records.
void RegisterTypes();

}  // namespace gameplay
