#pragma once

namespace proverb {

/// Registers this module's components and records.
void RegisterTypes();

}  // namespace proverb
