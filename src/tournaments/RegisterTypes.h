#pragma once

namespace tournaments {

/// Registers this module's components and records.
void RegisterTypes();

}  // namespace tournaments
