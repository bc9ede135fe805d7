#pragma once

namespace shell {

// Verbs for scripts beside the engine's own ones. Each function adds the verbs of the file with its name.

void AddPlayVerbs();     // play levels, and kill the game
void AddBoardVerbs();    // check the place and movement of the board
void AddEventVerbs();    // play live events
void AddServiceVerbs();  // do things that the game otherwise does at its own time

}  // namespace shell
