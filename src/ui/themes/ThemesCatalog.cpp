#include "ui/themes/ThemesCatalog.h"

#include "engine/assets/Assets.h"
#include "engine/draw/Sprite.h"

namespace ui {

void ThemeDataSprite::Fields(engine::Visitor& visit) {
    VISIT(Value);
    visit("ppuMultiplier", PPUMultiplier);
}

void ThemeSettings::Fields(engine::Visitor& visit) {
    VISIT(ThemeName, IsDefault, DefaultStatusBarStyle, AlternativeStatusBarStyle, Colors, Sprites, States);
}

void ThemeKeys::Fields(engine::Visitor& visit) {
    VISIT(SettingName, Colors);
}

void ThemesCatalog::Fields(engine::Visitor& visit) {
    VISIT(DefaultThemeIndex, Themes, Settings);
}

const ThemeSettings* ThemesCatalog::Find(int theme) const {
    if (theme < 0 || theme >= static_cast<int>(Themes.size())) return nullptr;
    if (Themes[theme] || theme == DefaultThemeIndex) return Themes[theme].get();
    return Find(DefaultThemeIndex);
}

std::vector<std::string_view> ThemesCatalog::WayOf(std::string_view key) const {
    // A color's key may lead to another key, and so on. At most this many keys are followed, because two keys
    // that lead to each other would never end.
    constexpr std::size_t longest = 8;
    std::vector<std::string_view> way{key};
    for (std::size_t i = 0; i < Settings.size() && way.size() < longest;) {
        const auto found = Settings[i]->Colors.find(way.back());
        const bool leadsOn = found != Settings[i]->Colors.end();
        if (leadsOn) way.push_back(found->second);
        i = leadsOn ? 0 : i + 1;
    }
    return way;
}

template <class T>
std::optional<T> ThemesCatalog::GetValue(
    int theme, std::map<std::string, T, std::less<>> ThemeSettings::*values, std::string_view key) const {
    if (!Find(theme)) return std::nullopt;
    for (const ThemeSettings* settings : {Find(theme), Find(DefaultThemeIndex)}) {
        if (!settings) continue;
        const auto& held = settings->*values;
        if (const auto found = held.find(key); found != held.end()) return found->second;
    }
    return std::nullopt;
}

std::optional<engine::Color> ThemesCatalog::GetColor(int theme, std::string_view key) const {
    return GetValue(theme, &ThemeSettings::Colors, WayOf(key).back());
}

std::optional<ThemeDataSprite> ThemesCatalog::GetSprite(int theme, std::string_view key) const {
    return GetValue(theme, &ThemeSettings::Sprites, key);
}

std::optional<bool> ThemesCatalog::GetState(int theme, std::string_view key) const {
    return GetValue(theme, &ThemeSettings::States, key);
}

}  // namespace ui
