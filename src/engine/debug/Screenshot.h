#pragma once

#include "engine/data/Files.h"
#include "engine/draw/Pixels.h"

namespace engine {

/// Draws the current picture in the device's full size and returns it. No time passes.
Pixels TakeScreenshot();
/// Draws the current picture in the device's full size and saves it as a PNG file.
Result<void> SaveScreenshot(const Path& file);

}  // namespace engine
