#pragma once

#include <string>
#include <string_view>

namespace services {
class ScreensToOpen;
}

namespace shell {

/// The game's own screens that can be seen without playing up to them; a new one gets a row there. Features
/// add theirs themselves, see `services::Feature::AddScreen`.
void AddGameScreens(services::ScreensToOpen& screens);

/// Remembers the window that somebody wants to see first, by its screen id.
void AskForWindow(std::string screenId);
bool IsAsked(std::string_view screenId);
/// In place of the usual way into the game, with the next level where the window needs one. False when nobody
/// asked for a window, or when there is none of that name; then the log names those there are.
bool OpenAskedWindow();
/// For a picture without a script: plays on until that window has appeared, or the first one of the game.
/// False when the window never came.
bool LetFirstScreenAppear();

}  // namespace shell
