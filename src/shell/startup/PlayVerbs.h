#pragma once

namespace shell {

/// Adds the verbs with which scripts play levels: `release` and `mistake` tap one arrow as a finger would,
/// `solve` all of them, `settle` waits until nothing is under way, and `play` goes on from level to level and
/// watches the memory.
void AddPlayVerbs();

}  // namespace shell
