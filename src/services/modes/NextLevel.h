#pragma once

#include "engine/base/Result.h"

#include <string_view>

namespace services {

/// Starts the first level of the main sequence that isn't won yet. Without `clearProgress` the moves that
/// were saved of it stay. When there is none to play, the screen stays as it is and the fault says why.
engine::Result<void> StartNextLevel(bool clearProgress, std::string_view interstitialPlacement);

}  // namespace services
