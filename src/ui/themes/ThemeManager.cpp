#include "ui/themes/ThemeManager.h"

#include "core/runtime/FeatureScope.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Singletons.h"

#include <algorithm>

namespace ui {

ThemeManager& Themes() {
    return engine::Singleton<ThemeManager>();
}

engine::Color ThemeColor(const engine::ColorKey& key, const engine::Node& shownBy) {
    return Themes().GetColor(key, shownBy).value_or(engine::Color::Clear());
}

ThemeManager::ThemeManager() : _catalog(engine::Assets().Find<ThemesCatalog>("themes/catalog")) {
    if (!_catalog) _catalog = std::make_shared<ThemesCatalog>();
    _data.Load();
    // If the saved theme doesn't exist any more, the first theme is used. Otherwise nothing would have a
    // color.
    if (!_catalog->Find(Theme())) _data.SetCurrentTheme(0);
}

template <class T>
std::optional<T> ThemeManager::Get(std::optional<T> (ThemesCatalog::*fromCatalog)(int, std::string_view)
                                       const,
    std::optional<T> (IThemeProvider::*fromProvider)(std::string_view) const,
    std::string_view key) const {
    if (auto found = (*_catalog.*fromCatalog)(Theme(), key)) return found;
    for (const IThemeProvider* provider : _providers) {
        if (auto found = (provider->*fromProvider)(key)) return found;
    }
    return std::nullopt;
}

std::optional<engine::Color> ThemeManager::GetColor(const engine::ColorKey& key) const {
    return Get(&ThemesCatalog::GetColor, &IThemeProvider::GetColor, key);
}

std::optional<engine::Color> ThemeManager::GetColor(
    const engine::ColorKey& key, const engine::Node& shownBy) const {
    const core::FeatureScope* scope = core::FeatureScope::Of(shownBy);
    if (!scope || !scope->Content()) return GetColor(key);
    const std::string theme = ThemeName();
    const std::string_view name = scope->ColorName(key);
    for (const std::string_view start : {name, std::string_view(key)}) {
        for (const std::string_view step : _catalog->WayOf(start)) {
            if (auto own = scope->FindColor(step, theme)) return own;
        }
        if (auto found = Get(&ThemesCatalog::GetColor, &IThemeProvider::GetColor, start)) return found;
    }
    if (!name.empty()) {
        engine::Log().Once(engine::LogKind::Warning,
            engine::Format("neither the theme nor the package has the color '{0}'", name));
    }
    return std::nullopt;
}

std::optional<ThemeDataSprite> ThemeManager::GetSprite(std::string_view key) const {
    return Get(&ThemesCatalog::GetSprite, &IThemeProvider::GetSprite, key);
}

std::optional<bool> ThemeManager::GetState(std::string_view key) const {
    return Get(&ThemesCatalog::GetState, &IThemeProvider::GetState, key);
}

std::optional<core::StatusBarStyle> ThemeManager::GetStatusBarStyle(bool useDefault) const {
    const ThemeSettings* theme = _catalog->Find(Theme());
    if (!theme) return std::nullopt;
    return useDefault ? theme->DefaultStatusBarStyle : theme->AlternativeStatusBarStyle;
}

void ThemeManager::SetTheme(int theme) {
    if (theme == Theme()) return;
    _data.SetCurrentTheme(theme);
    _data.Save();
    TellChange();
}

bool ThemeManager::ShowTheme(std::string_view name) {
    const auto names = GetThemeNames();
    const auto found = std::ranges::find(names, name);
    if (found == names.end()) return false;
    _data.SetCurrentTheme(static_cast<int>(found - names.begin()));
    TellChange();
    return true;
}

void ThemeManager::TellChange() {
    if (_catalog->Find(Theme())) {
        for (IThemeProvider* provider : std::vector(_providers)) provider->ThemeChanged(ThemeName());
    }
    OnThemeChanged.Raise();
    OnColorsChanged.Raise();
}

std::string ThemeManager::ThemeName() const {
    const ThemeSettings* theme = _catalog->Find(Theme());
    return theme ? theme->ThemeName : "";
}

std::vector<std::string> ThemeManager::GetThemeNames() const {
    std::vector<std::string> names;
    for (const auto& theme : _catalog->Themes) names.push_back(theme ? theme->ThemeName : "");
    return names;
}

void ThemeManager::RegisterThemeProvider(IThemeProvider& provider) {
    if (std::ranges::find(_providers, &provider) != _providers.end()) return;
    _providers.push_back(&provider);
    OnColorsChanged.Raise();
}

bool ThemeManager::UnregisterThemeProvider(IThemeProvider& provider) {
    return std::erase(_providers, &provider) > 0;
}

}  // namespace ui
