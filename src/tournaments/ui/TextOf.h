#pragma once

#include "engine/data/Keys.h"
#include "tournaments/state/StandingsState.h"

namespace tournaments {

/// The key of a text for this tournament, with the tournament's name at its end: "…_title_weekend". If there
/// is no such text, the usual key.
engine::TextKey TextOf(const StandingsState& tournament, const engine::TextKey& key);

}  // namespace tournaments
