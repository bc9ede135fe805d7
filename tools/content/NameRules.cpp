#include "engine/assets/Assets.h"
#include "engine/base/DidYouMean.h"
#include "engine/base/Format.h"
#include "engine/base/Singletons.h"
#include "engine/data/Keys.h"
#include "engine/data/Types.h"
#include "screens/settings/SettingsEntry.h"
#include "tools/content/ContentCheck.h"
#include "ui/themes/ThemesCatalog.h"

#include <algorithm>
#include <exception>
#include <sstream>

namespace tools {

namespace {

template <class T>
std::vector<std::string> KeysOf(const std::map<std::string, T, std::less<>>& things) {
    std::vector<std::string> keys;
    for (const auto& [key, thing] : things) keys.push_back(key);
    return keys;
}

/// Checks the names in all fields of the type K. A field can have several names, and each must be known.
template <class K>
void CheckNamed(const std::string& fault, const std::vector<std::string>& known, Findings& findings) {
    for (const auto& [type, file, line, name] : engine::Singleton<engine::KeysRead>().Of<K>()) {
        std::istringstream words(name);
        for (std::string word; words >> word;) {
            if (std::ranges::find(known, word) == known.end())
                findings.Add(file, line, fault + " '" + word + "'" + engine::DidYouMean(word, known));
        }
    }
}

/// Whether the file is in a gallery folder that also has the named file. Some of these folders are for
/// `./play --assets`, so names in them begin at the folder.
bool IsBeside(const std::string& file, const std::string& name) {
    const std::string folder = file.substr(0, file.find('/', file.find('/') + 1) + 1);
    return folder.starts_with("gallery/") && engine::Assets().Exists(folder + name + ".xml");
}

/// Loads every asset that a file names. The game loads some only when a player needs them.
void CheckAssets(Findings& findings) {
    const auto all = engine::Singleton<engine::KeysRead>().All;  // a copy, since loading adds to the list
    for (const auto& [type, file, line, name] : all) {
        if (type.Kind != engine::ValueKind::Asset || IsBeside(file, name)) continue;
        try {
            type.As<engine::AssetValue>().Check(name);
        } catch (const std::exception& error) {
            findings.Add(file, line, error.what());
        }
    }
}

}  // namespace

void CheckNames(Findings& findings) {
    CheckAssets(findings);
    CheckNamed<engine::ClassKey>("no component is called", engine::Types().ComponentNames(), findings);
    // If the list of themes can't be read, another rule names that fault.
    const auto themes = engine::Assets().Find<ui::ThemesCatalog>("themes/catalog");
    if (const auto* theme = themes ? themes->Find(themes->DefaultThemeIndex) : nullptr) {
        CheckNamed<ui::SpriteKey>("no theme has the picture", KeysOf(theme->Sprites), findings);
        CheckNamed<ui::StateKey>("no theme has the state", KeysOf(theme->States), findings);
    }
    if (const auto entries = engine::Assets().Find<screens::SettingsEntries>("screens/settings/entries")) {
        std::vector<std::string> ids;
        for (const screens::SettingsEntry& entry : entries->Entries) ids.push_back(entry.Id);
        CheckNamed<screens::CardOfEntries>("no entry has the id", ids, findings);
    }
}

}  // namespace tools
