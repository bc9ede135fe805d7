#pragma once

namespace screens {

/// Registers this module's components and records.
void RegisterTypes();

}  // namespace screens
