#pragma once

#include "tournaments/state/StandingsState.h"

#include <string>

namespace tournaments {

/// The key of what is said about this very tournament, which may have words of its own: "…_title_weekend".
/// Else the key that serves all of them.
std::string TextOf(const StandingsState& tournament, const std::string& key);

}  // namespace tournaments
