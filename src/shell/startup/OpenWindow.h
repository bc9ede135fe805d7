#pragma once

#include <string>
#include <string_view>

namespace services {
class ScreensToOpen;
}

namespace shell {

/// The game's own screens that `--open` can show. A new screen gets a row there. Features add their screens
/// themselves: see `services::Feature::AddScreen`.
void AddGameScreens(services::ScreensToOpen& screens);

/// Keeps the screen id of the window that `--open` asks for.
void AskForWindow(std::string screenId);
bool IsAsked(std::string_view screenId);
/// Opens that window instead of the usual first screen, with the next level if the window needs one. Returns
/// false if no window was asked for, or if the name is unknown; then the log lists all names.
bool OpenAskedWindow();
/// For a picture without a script: runs the game until that window, or else the game's first window, has
/// appeared. Returns false if the window didn't open.
bool LetFirstScreenAppear();

}  // namespace shell
