#pragma once

namespace platform {

/// Registers a stand-in for every native plugin of the makers.
void AddStandIns();

}  // namespace platform
