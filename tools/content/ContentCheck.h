#pragma once

#include "engine/data/Paths.h"
#include "tools/content/Findings.h"

#include <initializer_list>
#include <string>

namespace tools {

// The rules for the content. Add a new rule to the list in ContentCheck.cpp.

/// Every file can be read, and every template can be built.
void CheckFiles(Findings& findings);
/// Everything that a file names exists: assets, components, entries of the settings.
void CheckNames(Findings& findings);
/// Each window's template has the window's component, and each entry of the settings does something.
void CheckScreens(Findings& findings);
/// Every text exists in every language.
void CheckTranslations(Findings& findings);
/// The fonts have every letter of every text.
void CheckLetters(Findings& findings);
/// Every text is used, and every used text exists.
void CheckTextKeys(Findings& findings);
/// Every theme key exists, every theme has every color, and every key is used, also those of a package.
void CheckThemeKeys(Findings& findings);
/// Every sound is used.
void CheckSounds(Findings& findings);

/// Runs all rules over a folder of assets; by default the game's own. Makes its own App.
Findings CheckContent(const engine::Path& assets = {});
/// Runs the rules over a folder that becomes a package. Everything that is missing there comes from the game.
Findings CheckPackage(const engine::Path& folder);

/// The line of the first place in a file that contains this text; otherwise the first line.
int LineOf(const engine::Path& file, std::initializer_list<std::string> words);
/// Adds a line number to a fault that the game reports without one: "screen.xml: startNode needs a height".
std::string WithLine(const engine::Path& folder, const std::string& fault);

/// All files of a folder in one archive, in the form that the game downloads.
engine::Result<void> MakePackage(const engine::Path& folder, const engine::Path& file);

}  // namespace tools
