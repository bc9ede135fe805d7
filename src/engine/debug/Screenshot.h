#pragma once

#include "engine/data/Files.h"
#include "engine/draw/Pixels.h"

namespace engine {

/// Draws the present moment in the device's full size, without moving time, and reads it back.
Pixels TakeScreenshot();
/// The same as a PNG file.
Result<void> SaveScreenshot(const Path& file);

/// Opaque pictures as a PNG file's bytes.
std::string ToPng(const Pixels& pixels);

}  // namespace engine
