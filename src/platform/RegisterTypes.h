#pragma once

namespace platform {

/// Teaches templates what this module has.
void RegisterTypes();

/// Puts the native plugins' stand-ins in place and gives core its doors to the world outside. The app calls
/// it before the first scene loads.
void StartPlatform();

}  // namespace platform
