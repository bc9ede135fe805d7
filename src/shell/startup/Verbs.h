#pragma once

namespace shell {

// What scripts may say beside the engine's own words; each adds those of the file with its name.

void AddPlayVerbs();     // play levels, and die
void AddBoardVerbs();    // try how the board lies and moves
void AddEventVerbs();    // play live events
void AddServiceVerbs();  // try what the game does at its own time, or not at all

}  // namespace shell
