#pragma once

namespace platform {

/// Registers this module's components and records.
void RegisterTypes();

/// Installs the stand-ins for the native plugins, and the functions by which `core` reaches analytics and the
/// remote configuration. The app calls it before the first scene loads.
void StartPlatform();

}  // namespace platform
