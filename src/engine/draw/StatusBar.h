#pragma once

namespace engine {

class Batch;
class DesktopDevice;

/// What a phone shows over every app: time, network, battery and the line for going home.
void DrawStatusBar(Batch& batch, const DesktopDevice& device);

}  // namespace engine
