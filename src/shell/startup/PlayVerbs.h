#pragma once

namespace shell {

/// Adds the verbs with which scripts play levels: `release` and `mistake` tap one arrow as a finger would,
/// `solve` all of them, `win_next` so many main levels from wherever the player is, `play` goes on from level
/// to level and watches the memory. `die` ends the program as a device does, `win_and_die` right after a win.
/// `settle` waits until nothing is under way.
void AddPlayVerbs();

}  // namespace shell
