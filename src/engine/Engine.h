#pragma once

namespace engine {

/// Starts what each folder adds to an app: its part of the frame, its loaders and its types.
/// The app and its device stand already.
void StartEngine();

}  // namespace engine
