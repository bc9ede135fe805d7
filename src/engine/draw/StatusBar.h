#pragma once

#include "engine/base/Math.h"

namespace engine {

class Batch;
class DesktopDevice;

/// What a phone shows over every app: time, network, battery and the line for going home.
/// The screen is drawn with so many pixels.
void DrawStatusBar(Batch& batch, const DesktopDevice& device, Vec2 pixels);

}  // namespace engine
