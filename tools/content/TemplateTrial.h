#pragma once

#include "engine/data/Files.h"
#include "tools/Verbs.h"
#include "tools/content/Findings.h"

#include <string>

namespace tools {

/// Each template of a package comes to life in a game of its own, which moves and draws it for a moment:
/// some are sound to read and end the game that shows them.
void CheckTemplatesAlive(const engine::Path& package, Findings& findings);

/// The components that a package may bring, and the templates of the game from which its own may start: for
/// the authors' page.
std::string AllowedComponents();
std::string AllowedTemplates();

/// The game of its own: `FILE TEMPLATE...`. It says which one it begins with, and what can't be read.
int TryTemplates(Arguments arguments);

}  // namespace tools
