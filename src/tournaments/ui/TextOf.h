#pragma once

#include "engine/data/Keys.h"
#include "tournaments/state/StandingsState.h"

namespace tournaments {

/// The key of a text for this tournament: "…_title_weekend". If there is none, the key without its name.
engine::TextKey TextOf(const StandingsState& tournament, const engine::TextKey& key);

}  // namespace tournaments
