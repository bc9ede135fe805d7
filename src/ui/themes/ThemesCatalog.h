#pragma once

#include "core/runtime/StatusBarStyle.h"
#include "engine/data/Keys.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Sprite;
}

namespace ui {

/// A picture of a theme. Its borders are shown smaller by the factor `PPUMultiplier`; 0 counts as 1.
struct ThemeDataSprite {
    void Fields(engine::Visitor& visit);

    std::shared_ptr<const engine::Sprite> Value;
    float PPUMultiplier = 1;
};

using SpriteKey = engine::Key<ThemeDataSprite>;
using StateKey = engine::Key<bool>;

/// One theme: its colors, pictures and switches, by their names.
struct ThemeSettings {
    void Fields(engine::Visitor& visit);

    std::string ThemeName;
    bool IsDefault = false;  // only in packages: also for themes of the game that the package doesn't know
    core::StatusBarStyle DefaultStatusBarStyle = core::StatusBarStyle::Default;
    core::StatusBarStyle AlternativeStatusBarStyle = core::StatusBarStyle::Default;
    std::map<std::string, engine::Color, std::less<>> Colors;
    std::map<std::string, ThemeDataSprite, std::less<>> Sprites;
    std::map<std::string, bool, std::less<>> States;
};

/// The color keys of one module. Each key leads to the name of a color, or to another key.
struct ThemeKeys {
    void Fields(engine::Visitor& visit);

    std::string SettingName;
    std::map<std::string, std::string, std::less<>> Colors;
};

/// All themes, and all keys for their colors. The names of colors are keys, too.
struct ThemesCatalog {
    void Fields(engine::Visitor& visit);

    /// The color for a key in the theme with this number. A color that the theme doesn't have comes from the
    /// default theme. If there is no theme with this number, no color is found.
    std::optional<engine::Color> GetColor(int theme, std::string_view key) const;
    /// This key, and all keys to which it leads. The last one is the name of a color.
    std::vector<std::string_view> WayOf(std::string_view key) const;
    std::optional<ThemeDataSprite> GetSprite(int theme, std::string_view key) const;
    std::optional<bool> GetState(int theme, std::string_view key) const;
    /// The theme with this number. If its place is empty, it is the default theme.
    const ThemeSettings* Find(int theme) const;

    int DefaultThemeIndex = 0;
    std::vector<std::shared_ptr<const ThemeSettings>> Themes;  // null: the place of a theme that was removed
    // If several modules have the same key, the first module's key is used.
    std::vector<std::shared_ptr<const ThemeKeys>> Settings;

private:
    template <class T>
    std::optional<T> GetValue(
        int theme, std::map<std::string, T, std::less<>> ThemeSettings::*values, std::string_view key) const;
};

}  // namespace ui
