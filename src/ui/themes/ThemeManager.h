#pragma once

#include "engine/base/Event.h"
#include "engine/data/Keys.h"
#include "ui/themes/ThemesCatalog.h"
#include "ui/themes/ThemesDataController.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Node;
}

namespace ui {

/// A module's own colors, pictures and switches. They are used for keys that the game's themes don't have.
class IThemeProvider {
public:
    virtual ~IThemeProvider() = default;

    virtual std::optional<engine::Color> GetColor(std::string_view key) const = 0;
    virtual std::optional<ThemeDataSprite> GetSprite(std::string_view key) const = 0;
    virtual std::optional<bool> GetState(std::string_view key) const = 0;
    virtual void ThemeChanged(const std::string& themeName) = 0;
};

/// The present theme. Code that draws gets its colors here by their keys, and again after each change of the
/// theme. Templates use <ThemedColor> for that.
///   const auto color = ui::Themes().GetColor("popup_title", GetNode());
class ThemeManager final {
public:
    /// The manager begins with the theme that was saved last.
    ThemeManager();

    std::optional<engine::Color> GetColor(const engine::ColorKey& key) const;
    /// The color for a key, as this node must show it. Below a FeatureScope the feature's own colors are used
    /// first.
    std::optional<engine::Color> GetColor(const engine::ColorKey& key, const engine::Node& shownBy) const;
    std::optional<ThemeDataSprite> GetSprite(std::string_view key) const;
    std::optional<bool> GetState(std::string_view key) const;
    /// The brightness of the signs in the device's status bar, such as the clock. Without `useDefault` it is
    /// the one for windows of the opposite brightness, for example dark windows in a light theme.
    std::optional<core::StatusBarStyle> GetStatusBarStyle(bool useDefault) const;

    /// The present theme's index in the catalog. A new theme is saved before `OnThemeChanged` is raised.
    int Theme() const { return _data.CurrentTheme(); }
    void SetTheme(int theme);
    /// Changes the theme without saving it, so the next start of the game has the saved theme again. Returns
    /// false if no theme has this name.
    bool ShowTheme(std::string_view name);
    /// Whether the player has ever chosen a theme. Until then, a game may follow the device's dark mode.
    bool IsSaveFileExist() const { return _data.IsSaveFileExist(); }
    std::string ThemeName() const;
    std::vector<std::string> GetThemeNames() const;
    engine::Event<> OnThemeChanged;
    /// Raised after `OnThemeChanged`, and when a feature has brought colors for the present theme. Everything
    /// that is drawn listens to this event.
    engine::Event<> OnColorsChanged;

    /// Adds a provider of colors, pictures and switches. The providers are asked in the order in which they
    /// were added. Each must be removed before it is destroyed.
    void RegisterThemeProvider(IThemeProvider& provider);
    bool UnregisterThemeProvider(IThemeProvider& provider);

private:
    void TellChange();
    template <class T>
    std::optional<T> Get(std::optional<T> (ThemesCatalog::*fromCatalog)(int, std::string_view) const,
        std::optional<T> (IThemeProvider::*fromProvider)(std::string_view) const,
        std::string_view key) const;

    std::shared_ptr<const ThemesCatalog> _catalog;
    ThemesDataController _data;
    std::vector<IThemeProvider*> _providers;
};

ThemeManager& Themes();
/// The color for a key, for code that draws by itself. Transparent if no theme has the key.
engine::Color ThemeColor(const engine::ColorKey& key, const engine::Node& shownBy);

}  // namespace ui
