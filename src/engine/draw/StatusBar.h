#pragma once

#include "engine/base/Math.h"

namespace engine {

class Batch;
class DesktopDevice;

/// Draws what a phone shows on top of every app: time, network, battery and the line for going home. `pixels`
/// is the size of the drawn screen.
void DrawStatusBar(Batch& batch, const DesktopDevice& device, Vec2 pixels);

}  // namespace engine
