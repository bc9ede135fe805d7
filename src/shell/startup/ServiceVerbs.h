#pragma once

namespace shell {

/// Adds the verbs with which scripts try what the game does at its own time, or not at all.
void AddServiceVerbs();

}  // namespace shell
