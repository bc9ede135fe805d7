#pragma once

namespace engine {

/// Starts all parts of the engine: their steps of the frame, their loaders and their types. The app and its
/// device must exist already.
void StartEngine();

class DesktopDevice;
/// Runs and draws frames in real time until the device quits. In the background, the game's time stands
/// still.
void RunUntilQuit(DesktopDevice& device);

}  // namespace engine
