#pragma once

#include <string>
#include <string_view>

namespace services {
class ScreensToOpen;
}

namespace shell {

/// Adds the game's own screens to those that `--open` can show. A new screen gets a line in this function.
/// Features add their screens themselves: see `services::Feature::AddScreen`.
void AddGameScreens(services::ScreensToOpen& screens);

/// Keeps the screen id of the window that `--open` asks for.
void AskForWindow(std::string screenId);
bool IsAsked(std::string_view screenId);
/// Opens the window that `--open` asks for instead of the usual first screen, with the next level if the
/// window needs one. Returns false if no window was asked for, or if its name is unknown; then the log lists
/// all names.
bool OpenAskedWindow();
/// Runs the game until the window that `--open` asks for has appeared, or else the game's first window. This
/// is for a picture without a script. Returns false if the window didn't open.
bool LetFirstScreenAppear();

}  // namespace shell
