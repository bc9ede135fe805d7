#pragma once

namespace engine {

/// Starts what each folder adds to an app: its part of the frame, its loaders and its types.
/// The app and its device stand already.
void StartEngine();

class DesktopDevice;
/// Runs frames in real time, drawn, until the device quits. In the background time stands still, as on a
/// phone.
void RunUntilQuit(DesktopDevice& device);

}  // namespace engine
