#include "tools/content/TournamentCheck.h"

#include "core/localization/TextTable.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/data/ValueText.h"
#include "engine/debug/TestApp.h"
#include "shell/startup/AllTypes.h"
#include "tools/content/ContentCheck.h"
#include "tools/content/KeyUse.h"
#include "tools/content/TemplateTrial.h"
#include "tournaments/server/TournamentPackage.h"
#include "ui/themes/ThemeManager.h"

#include <algorithm>
#include <set>

namespace tools {

namespace {

using tournaments::TournamentPackage;

/// Reports files that are missing, and files that the game doesn't use and no other file names, such as
/// "Card.svg".
void CheckNames(const engine::Path& folder, Findings& findings) {
    std::set<std::string> named;
    for (const services::PackageEntry& entry : TournamentPackage::Entries()) {
        const bool isRecord = entry.Name.find('.') == entry.Name.npos;
        const std::string file = std::string(entry.Name) + (isRecord ? ".xml" : "");
        named.insert(file);
        if (!entry.Absence.empty() && !engine::Files().Exists(folder / file))
            findings.Add(file, 1, "every tournament needs it");
    }
    for (const std::string& theme : ui::Themes().GetThemeNames()) named.insert(theme + ".xml");
    for (const Literal& literal : LiteralsIn(folder)) {
        // A quoted text may be the name of a file, or a list of names.
        for (std::string_view left = literal.Text; !left.empty();) {
            const std::string name(engine::Trim(engine::TakeUntil(';', left)));
            named.insert(name);
            named.insert(name + ".xml");
        }
    }
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        const std::string name = file.path().lexically_relative(folder).generic_string();
        const bool isBeside = name.ends_with(".svg.xml") || name.ends_with(".png.xml");
        if (file.is_regular_file() && !isBeside && !named.contains(name))
            findings.Add(name, 1, "a tournament has no such file, and no other file names it");
    }
}

/// Finds colors that only one of the two themes has. The other theme would show the same color.
void CheckColors(const engine::Path& folder, Findings& findings) {
    std::map<std::string, std::set<std::string>> keys;
    const char* files[] = {"day.xml", "evening.xml"};
    for (const char* file : files) {
        for (const Literal& literal : LiteralsIn(folder)) {
            if (engine::Path(literal.File).lexically_relative(folder) != file) continue;
            if (literal.Name == "themeName" && literal.Text != engine::Path(file).stem())
                findings.Add(file,
                    literal.Line,
                    "its themeName should be \"" + engine::Path(file).stem().string() + "\"");
            if (literal.Name == "key") keys[file].insert(literal.Text);
        }
    }
    for (const auto& [file, other] : {std::pair(files[0], files[1]), std::pair(files[1], files[0])}) {
        for (const std::string& key : keys[other]) {
            if (!keys[file].empty() && !keys[file].contains(key))
                findings.Add(file, 1, engine::Format("has no color '{0}', but {1} has", key, other));
        }
    }
}

/// A tournament's texts replace the game's, or are for a template.
void CheckTexts(const engine::Path& folder, Findings& findings) {
    const auto own =
        core::TextTable::Read(engine::Files().Read(folder / "texts.xml").ValueOr(""), "texts.xml");
    if (!own) return;  // there is no such file, or another check reports its fault
    const auto known = engine::Assets().Get<core::TextTable>("texts/tournaments");
    const auto literals = LiteralsIn(folder);
    for (const auto& [key, text] : own->All()) {
        const auto asksForIt = [&key = key](const Literal& literal) {
            return literal.Name != "key" && literal.Text == key;
        };
        if (!known->Find(key, "en") && std::ranges::none_of(literals, asksForIt))
            findings.Add("texts.xml", text.Line, "nobody shows '" + key + "'");
    }
}

}  // namespace

bool IsTournament(const engine::Path& folder) {
    return !folder.empty() && std::filesystem::absolute(folder).parent_path().filename() == "tournaments";
}

Findings CheckTournament(const engine::Path& folder) {
    Findings first = CheckPackage(folder), findings;
    // CheckTexts looks for unused texts itself, so these faults are dropped here.
    first.Drop([](const std::string& found) { return found.find("nobody shows '") != found.npos; });
    const std::string name = folder.filename();  // the folder's name is a part of the package's resource id
    if (name.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789_") != name.npos)
        findings.Add(folder.string() + ": a tournament's folder has only a-z, 0-9 and _ in its name");

    const engine::TestApp app;
    engine::Log().Silent = true;
    shell::RegisterAllTypes();
    const engine::Path package = engine::Path(app.Data()) / "package";
    if (const auto made = MakePackage(folder, package); !made) {
        first.Add(made.Fault());
        return first;
    }
    CheckTemplatesAlive(package, findings);
    const auto opened = TournamentPackage::Read(name, engine::Files().Read(package).ValueOr(""), "");
    if (!opened && opened.Fault().find("no asset") == std::string::npos)
        findings.Add(opened.Fault());  // missing assets are reported below
    for (const std::string& fault : opened ? opened->LeftOut : std::vector<std::string>())
        findings.Add(WithLine(folder, fault));
    CheckNames(folder, findings);
    CheckTexts(folder, findings);
    if (first.Faults().empty())
        CheckColors(folder, findings);  // after a fault, a color may only seem to be missing
    first.AddNew(findings);
    return first;
}

}  // namespace tools
