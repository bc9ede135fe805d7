#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "tools/content/ContentCheck.h"
#include "tools/content/EventMaker.h"
#include "tools/content/KeyUse.h"
#include "ui/themes/ThemesCatalog.h"

namespace tools {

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
    const struct {
        std::string_view Ending;
        bool (*Exists)(const ui::ThemesCatalog& themes, std::string_view key);
    } kinds[] = {
        {"olorKey",
            [](const auto& themes, auto key) {
                return themes.GetColor(themes.DefaultThemeIndex, key).has_value();
            }},
        {"spriteKey",
            [](const auto& themes, auto key) {
                return themes.GetSprite(themes.DefaultThemeIndex, key).has_value();
            }},
        {"stateKey",
            [](const auto& themes, auto key) {
                return themes.GetState(themes.DefaultThemeIndex, key).has_value();
            }},
    };
    for (const Literal& literal : AllLiterals()) {
        for (const auto& [ending, exists] : kinds) {
            if (literal.Text.empty() || !literal.Name.ends_with(ending) || exists(*catalog, literal.Text) ||
                IsKeyOfEvents(literal.Text))
                continue;
            findings.Add(literal.File, literal.Line, "no theme has the key '" + literal.Text + "'");
        }
    }
}

}  // namespace tools
