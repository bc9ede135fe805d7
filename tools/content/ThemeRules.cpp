#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/base/Services.h"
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

struct Place {
    std::string Key, File;
    int Line;
};

/// All that themes and packages give a color to.
std::vector<Place> GivenColors() {
    constexpr std::string_view records[] = {"ThemeSettings", "ThemeKeys", "EventColors"};
    std::vector<Place> given;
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

}  // namespace

void CheckThemeKeys(Findings& findings) {
    const auto catalog = engine::Assets().Find<ui::ThemesCatalog>("themes/catalog");
    if (!catalog) return;  // the rule for files says why
    for (std::size_t i = 0; i < catalog->Themes.size(); ++i) {
        const ui::ThemeSettings& theme = *catalog->Themes[i];
        for (const auto& keys : catalog->Settings) {
            for (const auto& [key, color] : keys->Colors) {
                if (theme.Colors.contains(catalog->WayOf(key).back())) continue;
                findings.Add(engine::Format("{0}: '{1}' wants the color '{2}', which {3} lacks",
                    keys->SettingName,
                    key,
                    color,
                    theme.ThemeName));
            }
        }
    }

    const std::vector<Place> given = GivenColors();
    std::set<std::string, std::less<>> known, read;
    for (const Place& color : given) known.insert(color.Key);
    const auto markRead = [&](std::string_view key) {
        for (const std::string_view step : catalog->WayOf(key)) read.emplace(step);
    };
    const bool isPackage = !engine::Paths().ShippedFirst.empty();
    const auto ask = [&](const std::string& key, const std::string& file, int line) {
        markRead(key);
        if (!known.contains(key) && (isPackage || !IsKeyOfEvents(key)))
            findings.Add(file, line, "no theme has the key '" + key + "'");
    };
    for (const auto& key : engine::Service<engine::KeysRead>().Of<engine::ColorKey>())
        ask(key.Name, key.File, key.Line);
    for (const Literal& literal : AllLiterals()) {
        if (!literal.Types.contains("ColorKey")) continue;
        // Where others take something else under the same name, it may be that.
        literal.Types.size() == 1 ? ask(literal.Text, literal.File, literal.Line) : markRead(literal.Text);
    }
    for (const auto& key : engine::Service<engine::KeysRead>().Of<ui::SpriteKey>()) {
        if (!catalog->GetSprite(catalog->DefaultThemeIndex, key.Name))
            findings.Add(key.File, key.Line, "no theme has the picture '" + key.Name + "'");
    }
    for (const auto& key : engine::Service<engine::KeysRead>().Of<ui::StateKey>()) {
        if (!catalog->GetState(catalog->DefaultThemeIndex, key.Name))
            findings.Add(key.File, key.Line, "no theme has the state '" + key.Name + "'");
    }
    for (const auto& sample : gallery::KindSamples()) {
        for (const std::string& key : events::ColorsFor(*sample.Kind)) markRead(key);
    }
    for (const Place& color : given) {
        if (!read.contains(color.Key))
            findings.Add(color.File, color.Line, "nobody asks for the color '" + color.Key + "'");
    }
}

}  // namespace tools
