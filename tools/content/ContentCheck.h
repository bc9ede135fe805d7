#pragma once

#include "engine/data/Paths.h"
#include "tools/content/Findings.h"

#include <initializer_list>
#include <string>

namespace engine {
class ZipWriter;
}

namespace tools {

// The rules for the game's content. Add a new rule to the list in ContentCheck.cpp.

/// Checks that every file can be read, and that every template can be built.
void CheckFiles(Findings& findings);
/// Checks that code or a file of the game or of a package names each file. What a gallery alone shows lies in
/// its folder.
void CheckUse(Findings& findings);
/// Checks that everything exists that a file names: assets, components, rows of the settings screen.
void CheckNames(Findings& findings);
/// Checks that no item of a list hides another one, and that players can get their language and the first
/// avatar.
void CheckRecords(Findings& findings);
/// Checks that each window's template has the window's component, and that each row of the settings screen
/// does something.
void CheckScreens(Findings& findings);
/// Checks that every text exists in every language.
void CheckTranslations(Findings& findings);
/// Checks that the fonts have every letter of every text.
void CheckLetters(Findings& findings);
/// Checks that every text is used, and that every used text exists.
void CheckTextKeys(Findings& findings);
/// Checks that every theme key exists and is used, also those of a package, and that every theme has every
/// color.
void CheckThemeKeys(Findings& findings);
/// Checks that every sound is used.
void CheckSounds(Findings& findings);

/// Runs all rules over a folder of assets; by default the game's own. Makes its own App.
Findings CheckContent(const engine::Path& assets = {});
/// Runs the rules over a folder that becomes a package. Everything that is missing there comes from the game.
Findings CheckPackage(const engine::Path& folder);
/// Checks the awards' list, catalog.xml in this folder, and that it has its pictures.
Findings CheckAwardBook(const engine::Path& folder);

/// The line of the first place in a file that contains this text; otherwise the first line.
int LineOf(const engine::Path& file, std::initializer_list<std::string> words);
/// Adds a line number to a fault that the game reports without one: "screen.xml: startNode needs a height".
std::string WithLine(const engine::Path& folder, const std::string& fault);

/// Adds a file of the folder to a package. Of a drawing, the package gets the finished picture: see
/// `engine::FinishSvg`.
engine::Result<void> AddFile(engine::ZipWriter& package, const engine::Path& folder, const std::string& name);
/// All files of a folder in one archive, in the form that the game downloads.
engine::Result<void> MakePackage(const engine::Path& folder, const engine::Path& file);

}  // namespace tools
