#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/base/Singletons.h"
#include "engine/data/Keys.h"
#include "engine/data/Paths.h"
#include "engine/data/XmlReader.h"
#include "events/core/levels/LevelLooks.h"
#include "gallery/events/SampleEvent.h"
#include "tools/content/ContentCheck.h"
#include "tools/content/EventMaker.h"
#include "tools/content/KeyUse.h"
#include "ui/themes/ThemesCatalog.h"

#include <algorithm>
#include <set>

namespace tools {

namespace {

struct GivenColor {
    std::string Key, File;
    int Line;
};

/// All keys that have a color in themes or packages.
std::vector<GivenColor> GivenColors() {
    constexpr std::string_view records[] = {"ThemeSettings", "ThemeKeys", "EventColors"};
    std::vector<GivenColor> given;
    for (const std::string& file : engine::Assets().List("", ".xml")) {
        const auto root = engine::ParseXml(engine::Assets().Read(file).ValueOr(""), file);
        if (!root || std::ranges::find(records, root->Name) == std::end(records)) continue;
        const engine::XmlElement* colors = root->Child("colors");
        for (const auto& item : colors ? colors->Children : std::vector<engine::XmlElement>()) {
            if (const std::string* key = item.Attribute("key")) given.push_back({*key, file, item.Line});
        }
    }
    return given;
}

/// Checks that the catalog of themes lists all of the game's themes and tables of keys. If it returns false,
/// one is missing: then nothing can be said about single colors.
bool CheckCatalog(const ui::ThemesCatalog& catalog, Findings& findings) {
    bool isWhole = true;
    if (!catalog.Find(catalog.DefaultThemeIndex))
        findings.Add("themes/catalog.xml",
            1,
            "defaultThemeIndex is a place in the list of themes; the first one is 0");
    const auto check = [&]<class T>(
                           const std::string& file, const std::vector<std::shared_ptr<const T>>& listed) {
        const std::string name = file.substr(0, file.rfind('.'));
        if (std::ranges::find(listed, engine::Assets().Find<T>(name)) != listed.end()) return;
        findings.Add(file, 1, "themes/catalog.xml doesn't name it");
        isWhole = false;
    };
    for (const std::string& file : engine::Assets().List("themes", ".xml")) {
        const auto root = engine::ParseXml(engine::Assets().Read(file).ValueOr(""), file);
        if (root && root->Name == "ThemeSettings") {
            check(file, catalog.Themes);
            const std::string name = engine::Path(file).stem();
            const std::string* given = root->Attribute("themeName");
            if (!given || *given != name)
                findings.Add(file, root->Line, "its themeName should be \"" + name + "\"");
        }
        if (root && root->Name == "ThemeKeys") check(file, catalog.Settings);
    }
    return isWhole;
}

void CheckEachTheme(
    const ui::ThemesCatalog& catalog, const std::vector<GivenColor>& given, Findings& findings) {
    std::set<std::string, std::less<>> keys;
    for (const auto& [key, file, line] : given) {
        if (!file.starts_with("themes/")) continue;  // a package may have a color for one theme only
        if (file.starts_with("themes/keys") && !keys.insert(key).second)
            findings.Add(file, line, "'" + key + "' is in another file, too");
        const std::string_view name = catalog.WayOf(key).back();
        for (const auto& theme : catalog.Themes) {
            if (!theme || theme->Colors.contains(name)) continue;
            const std::string way = name == key ? "" : "'" + key + "' leads to a color by its name, and ";
            findings.Add(
                file, line, engine::Format("{0}{1} lacks the color '{2}'", way, theme->ThemeName, name));
        }
    }
}

/// Finds colors that are asked for but don't exist, and colors that nobody asks for. All code that reads a
/// color has its key as an engine::ColorKey.
void CheckColors(const ui::ThemesCatalog& catalog, const std::vector<GivenColor>& given, Findings& findings) {
    std::set<std::string, std::less<>> known, read;
    for (const GivenColor& color : given) known.insert(color.Key);
    const auto markRead = [&](std::string_view key) {
        for (const std::string_view step : catalog.WayOf(key)) read.emplace(step);
    };
    const bool isPackage = !engine::Paths().ShippedFirst.empty();
    const auto ask = [&](const std::string& key, const std::string& file, int line) {
        markRead(key);
        if (!known.contains(key) && (isPackage || !IsKeyOfEvents(key)))
            findings.Add(file, line, "no theme has the key '" + key + "'");
    };
    for (const auto& key : engine::Singleton<engine::KeysRead>().Of<engine::ColorKey>())
        ask(key.Name, key.File, key.Line);
    for (const Literal& literal : AllLiterals()) {
        if (literal.What == Literal::Kind::Color) ask(literal.Text, literal.File, literal.Line);
    }
    for (const auto& sample : gallery::KindSamples()) {
        for (const std::string& key : events::ColorsFor(*sample.Kind)) markRead(key);
    }
    for (const auto& [key, file, line] : given) {
        if (findings.AreFilesRead && !read.contains(key))
            findings.Add(file, line, "nobody asks for the color '" + key + "'");
    }
}

}  // namespace

void CheckThemeKeys(Findings& findings) {
    const auto catalog = engine::Assets().Find<ui::ThemesCatalog>("themes/catalog");
    if (!catalog) return;  // if there is no catalog of themes, the rule for files reports why
    if (!CheckCatalog(*catalog, findings)) return;
    const std::vector<GivenColor> given = GivenColors();
    CheckEachTheme(*catalog, given, findings);
    CheckColors(*catalog, given, findings);
}

}  // namespace tools
