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

/// Colors, pictures and switches that a module brings along itself: asked when the game's themes lack a key.
class IThemeProvider {
public:
    virtual ~IThemeProvider() = default;

    virtual std::optional<engine::Color> GetColor(std::string_view key) const = 0;
    virtual std::optional<ThemeDataSprite> GetSprite(std::string_view key) const = 0;
    virtual std::optional<bool> GetState(std::string_view key) const = 0;
    virtual void ThemeChanged(const std::string& themeName) = 0;
};

/// The theme in which the game is drawn. Whoever paints something asks here by key, and again after each
/// change; templates have <ThemedColor> for that.
///   const auto color = ui::Themes().GetColor("popup_title", GetNode());
class ThemeManager final {
public:
    /// Goes on with the theme of the last run.
    ThemeManager();

    std::optional<engine::Color> GetColor(const engine::ColorKey& key) const;
    /// As that node shows it: below a FeatureScope the feature's own colors come first.
    std::optional<engine::Color> GetColor(const engine::ColorKey& key, const engine::Node& shownBy) const;
    std::optional<ThemeDataSprite> GetSprite(std::string_view key) const;
    std::optional<bool> GetState(std::string_view key) const;
    /// Dark or light signs in the status bar; the alternative is for windows of the opposite brightness.
    std::optional<core::StatusBarStyle> GetStatusBarStyle(bool useDefault) const;

    /// The theme's place in the catalog. It is saved before anybody hears of the change.
    int Theme() const { return _data.CurrentTheme(); }
    void SetTheme(int theme);
    /// For this run alone: the saved choice stays. False when no theme has that name.
    bool ShowTheme(std::string_view name);
    std::string ThemeName() const;
    std::vector<std::string> GetThemeNames() const;
    engine::Event<> OnThemeChanged;
    /// After that, and when somebody has brought colors while the theme stayed: all that is drawn follows
    /// this one.
    engine::Event<> OnColorsChanged;

    /// They are asked in the order in which they came, and must be taken out before they die.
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
/// For whoever paints by hand: clear when nobody has the key.
engine::Color ThemeColor(const engine::ColorKey& key, const engine::Node& shownBy);

}  // namespace ui
