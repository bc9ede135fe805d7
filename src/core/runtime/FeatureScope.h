#pragma once

#include "core/localization/SdfFonts.h"
#include "core/localization/TextTable.h"
#include "engine/base/Math.h"
#include "engine/data/Keys.h"
#include "engine/scene/Component.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace core {

/// A color of one of the game's controls, and the key that a feature's packages use for it.
struct ColorName {
    std::string_view Control;
    engine::ColorKey Own;
};

/// All that a feature's package provides for its windows: texts, colors and so on. It is filled once when the
/// package is read, and then shared: so an open window keeps its texts and colors when the package is
/// removed.
struct FeatureContent {
    /// The feature's text that replaces the game's text with this key. Null if the feature has none.
    const std::string* FindText(std::string_view key, std::string_view language) const;

    std::shared_ptr<const TextTable> Texts;  // none if the package has no texts
    /// The beginning of the package's keys, such as "um_postcard_". Its "um_postcard_timer_d" replaces the
    /// game's "um_timer_d".
    std::string TextPrefix;
    std::string Language;                      // the language of these texts; empty: the game's language
    std::shared_ptr<const SdfFontFile> Fonts;  // fonts for some or all styles; none for those of the game
    /// Colors by key, then by the name of the theme: "day", "evening". In a theme without a color here, the
    /// game's color is used.
    std::map<std::string, std::map<std::string, engine::Color, std::less<>>, std::less<>> Colors;
    std::vector<std::string> Themes;  // the themes that the package knows
    std::string DefaultTheme;         // the one of them for all other themes; empty: there is none
    /// The feature's own keys for colors of the game's controls, such as "um_ev_core_popup_title" for
    /// "popup_title". If there is no color with the feature's key, the game's key is used.
    std::map<std::string, std::string, std::less<>> ColorNames;
    /// The feature's sounds that replace sounds of the game: "lantern_road/button_click" replaces
    /// "button_click". The package's name comes first, because two packages may have sounds with the same
    /// name.
    std::map<std::string, std::string, std::less<>> Sounds;
};

/// All nodes below this one get their texts, fonts, colors and sounds from a feature's package, if it has
/// them, or else from the game. The screens, banners and cards of features are below such a scope:
///   node.GetOrAdd<core::FeatureScope>().Use(package.Content());
/// Labels, themed components, gradients and buttons find the nearest scope themselves, so templates needn't
/// mention it. If the content is set later, they change at once.
class FeatureScope final : public engine::Component {
public:
    /// The nearest scope on this node or above it. None if the node uses only what the game has.
    static const FeatureScope* Of(const engine::Node& node);

    /// Sets the texts, colors and sounds for all nodes below. With none, those of the game are used again.
    void Use(std::shared_ptr<const FeatureContent> content);
    const std::shared_ptr<const FeatureContent>& Content() const { return _content; }

    // ---- For components that show something. If the feature has no font or color for them, they use those
    // of the game.
    const SdfFont* FindFont(ProjectFontStyle style) const;
    std::optional<engine::Color> FindColor(std::string_view key, std::string_view theme) const;
    /// The theme whose look the feature has in this theme of the game: the same one, or the package's default
    /// if the package doesn't know it.
    std::string_view ThemeFor(std::string_view theme) const;
    /// The feature's key for a color of the game, or the same key if the feature has none.
    std::string_view ColorName(std::string_view key) const;
    /// The feature's id for a sound of the game, or the same id if the feature has none.
    std::string_view SoundId(std::string_view id) const;

private:
    std::shared_ptr<const FeatureContent> _content;
};

/// A component whose look depends on the scope. It is called when the scope above it gets other content.
class IFollowsFeatureScope {
public:
    virtual void OnFeatureScope() = 0;

protected:
    ~IFollowsFeatureScope() = default;
};

}  // namespace core
