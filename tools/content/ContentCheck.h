#pragma once

#include "engine/data/Paths.h"
#include "tools/content/Findings.h"

#include <initializer_list>
#include <string>

namespace tools {

// The rules for the content. A new one gets its place in ContentCheck.cpp.

/// Every file can be read, every template built.
void CheckFiles(Findings& findings);
/// Whatever a file names in another one is there: assets, components, settings' entries.
void CheckNames(Findings& findings);
/// Each window's template is one, and each entry of the settings does something.
void CheckScreens(Findings& findings);
/// Every text is there in every language.
void CheckTranslations(Findings& findings);
/// The fonts have every letter of every text.
void CheckLetters(Findings& findings);
/// Every text is used, and every used one is there.
void CheckTextKeys(Findings& findings);
/// Every theme key is there, and every color in every theme. Somebody asks for each, also of a package's.
void CheckThemeKeys(Findings& findings);
/// Every sound is played somewhere.
void CheckSounds(Findings& findings);

/// All rules over a folder of assets, by default the game's own. Makes an App for itself.
Findings CheckContent(const engine::Path& assets = {});
/// The same over a folder that becomes a package. What it doesn't have, it takes from the game.
Findings CheckPackage(const engine::Path& folder);

/// Of the first place in a file that says so; else its first line.
int LineOf(const engine::Path& file, std::initializer_list<std::string> words);
/// The game names a file and what of it is wrong, "screen.xml: startNode needs a height". An author also
/// wants to know the line.
std::string WithLine(const engine::Path& folder, const std::string& fault);

/// All files of a folder in one archive, as the game downloads it.
engine::Result<void> MakePackage(const engine::Path& folder, const engine::Path& file);

}  // namespace tools
