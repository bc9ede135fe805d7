#pragma once

namespace shell {

/// Adds the verbs with which scripts play levels, and with which the game dies.
void AddPlayVerbs();

}  // namespace shell
