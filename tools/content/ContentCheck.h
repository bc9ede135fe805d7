#pragma once

#include "engine/data/Paths.h"
#include "tools/content/Findings.h"

#include <span>

namespace tools {

/// One rule for the content. To add one, write its function and give it a row in ContentCheck.cpp.
struct ContentRule {
    const char* Name;
    void (*Check)(Findings& findings);
};

// FileRules.cpp
void CheckFiles(Findings& findings);
// TextRules.cpp
void CheckTranslations(Findings& findings);
void CheckLetters(Findings& findings);
void CheckTextKeys(Findings& findings);
// ThemeRules.cpp
void CheckThemeKeys(Findings& findings);

std::span<const ContentRule> ContentRules();

/// All rules over a folder of assets, by default the game's own. Makes an App for itself.
Findings CheckContent(const engine::Path& assets = {});
/// The same over a folder that becomes a package. What it doesn't have, it takes from the game.
Findings CheckPackage(const engine::Path& folder);

/// All files of a folder in one archive, as the game downloads it.
engine::Result<void> MakePackage(const engine::Path& folder, const engine::Path& file);

}  // namespace tools
