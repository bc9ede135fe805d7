#pragma once

#include <string>

namespace shell {

/// Remembers the window that somebody wants to see first, by its screen id: for looking at one screen without
/// playing up to it. False when there is no such window; the log names those there are.
bool AskForWindow(const std::string& screenId);
/// In place of the usual way into the game, with the next level where the window needs one. False when nobody
/// asked for a window.
bool OpenAskedWindow();
/// For a picture without a script: plays on until that window has appeared, or the first one of the game.
void LetFirstScreenAppear();

}  // namespace shell
