#pragma once

#include "engine/data/Files.h"
#include "tools/content/Findings.h"

namespace tools {

/// Whether the folder is a tournament's: content/tournaments/NAME.
bool IsTournament(const engine::Path& folder);

/// The faults in the package of a tournament, which is opened as in the game. Makes its own App.
Findings CheckTournament(const engine::Path& folder);

}  // namespace tools
