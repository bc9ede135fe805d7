#pragma once

#include "engine/data/Json.h"

#include <string>

namespace platform {

/// What can be asked of the device at any time, before any service has started.
class QuellStaticUtils {
public:
    static bool IsDarkMode();
    static float GetDeviceScale();  // pixels a point
    static engine::Json GetLaunchParameters();
    static std::string GetDeeplink();  // the address that the app was opened with, or empty
    static void ResetDeeplink();
    static bool IsDebugBuild();
};

}  // namespace platform
