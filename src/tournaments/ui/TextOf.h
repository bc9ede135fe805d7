#pragma once

#include "engine/data/Keys.h"
#include "tournaments/state/StandingsState.h"

namespace tournaments {

/// The key of what is said about this very tournament, which may have words of its own: "…_title_weekend".
/// Else the key that serves all of them.
engine::TextKey TextOf(const StandingsState& tournament, const engine::TextKey& key);

}  // namespace tournaments
