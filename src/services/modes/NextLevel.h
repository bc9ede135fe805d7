#pragma once

#include "engine/base/Result.h"
#include "services/Constants.h"

#include <string_view>

namespace services {

/// Starts the first level of the main sequence that isn't won yet. Without `clearProgress` a level that the
/// player left continues with its saved moves. If no level can be read, the built-in one is played. Before
/// the levels are loaded nothing happens, and the fault says so.
engine::Result<void> StartNextLevel(bool clearProgress,
    std::string_view interstitialPlacement = Constants::AdsPlacements::GameStartInterstitial);

}  // namespace services
