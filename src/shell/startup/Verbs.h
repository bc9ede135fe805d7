#pragma once

namespace shell {

// Verbs for scripts beside the engine's own ones. Each function adds the verbs of the file with its name.

void AddPlayVerbs();     // play levels, and kill the game
void AddBoardVerbs();    // go to a level, and check how its board lies and takes touches
void AddEventVerbs();    // play live events
void AddServiceVerbs();  // show an ad, ask for a rating, or install an update at once

}  // namespace shell
