#pragma once

namespace services {

/// Registers this module's components and records.
void RegisterTypes();

}  // namespace services
