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

/// A picture of a theme. The multiplier divides the size of its slices; 0 reads as 1.
struct ThemeDataSprite {
    void Fields(engine::Visitor& visit);

    std::shared_ptr<const engine::Sprite> Value;
    float PPUMultiplier = 1;
};

using SpriteKey = engine::Key<ThemeDataSprite>;
using StateKey = engine::Key<bool>;

/// One theme: what each name looks like in it.
struct ThemeSettings {
    void Fields(engine::Visitor& visit);

    std::string ThemeName;
    core::StatusBarStyle DefaultStatusBarStyle = core::StatusBarStyle::Default;
    core::StatusBarStyle AlternativeStatusBarStyle = core::StatusBarStyle::Default;
    std::map<std::string, engine::Color, std::less<>> Colors;
    std::map<std::string, ThemeDataSprite, std::less<>> Sprites;
    std::map<std::string, bool, std::less<>> States;
};

/// The keys of one module, and the color that each has in every theme: its name, or another key that leads to
/// it.
struct ThemeKeys {
    void Fields(engine::Visitor& visit);

    std::string SettingName;
    std::map<std::string, std::string, std::less<>> Colors;
};

/// All themes, and all keys by which the game asks for their colors. The names of the colors are keys, too.
struct ThemesCatalog {
    void Fields(engine::Visitor& visit);

    /// What a theme lacks comes from the default theme. A number that no theme has finds nothing.
    std::optional<engine::Color> GetColor(int theme, std::string_view key) const;
    /// The key and all that it leads to. The last one is the name of a color.
    std::vector<std::string_view> WayOf(std::string_view key) const;
    std::optional<ThemeDataSprite> GetSprite(int theme, std::string_view key) const;
    std::optional<bool> GetState(int theme, std::string_view key) const;
    const ThemeSettings* Find(int theme) const;

    int DefaultThemeIndex = 0;
    std::vector<std::shared_ptr<const ThemeSettings>> Themes;
    std::vector<std::shared_ptr<const ThemeKeys>> Settings;  // of several with the same key the first counts

private:
    template <class T>
    std::optional<T> GetValue(
        int theme, std::map<std::string, T, std::less<>> ThemeSettings::*values, std::string_view key) const;
};

}  // namespace ui
