#pragma once

#include "engine/data/Files.h"
#include "tools/content/Findings.h"

namespace tools {

/// By its place: content/tournaments/NAME.
bool IsTournament(const engine::Path& folder);

/// What is wrong with the look of a tournament, opened as the game does. Makes an App for itself.
Findings CheckTournament(const engine::Path& folder);

}  // namespace tools
