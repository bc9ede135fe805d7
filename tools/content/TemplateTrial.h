#pragma once

#include "engine/data/Files.h"
#include "tools/Verbs.h"
#include "tools/content/Findings.h"

#include <string>

namespace tools {

/// Shows each template of a package in a game of its own, which draws it for a moment. Some templates can be
/// read without a fault, but crash the game that shows them.
void CheckTemplatesAlive(const engine::Path& package, Findings& findings);

/// The components that a package may use: a list for content/events/README.md.
std::string AllowedComponents();

/// The program that shows the templates: `FILE TEMPLATE...`. It prints the name of each template before it
/// starts, and each fault.
int TryTemplates(Arguments arguments);

}  // namespace tools
