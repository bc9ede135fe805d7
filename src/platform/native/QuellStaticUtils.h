#pragma once

#include "engine/data/Json.h"

#include <string>

namespace platform {

/// Facts about the device that are available before any service has started.
class QuellStaticUtils {
public:
    static bool IsDarkMode();
    static float GetDeviceScale();  // pixels for each point
    static engine::Json GetLaunchParameters();
    static std::string GetDeeplink();  // the address that opened the app, or empty
    static void ResetDeeplink();
    static bool IsDebugBuild();
};

}  // namespace platform
