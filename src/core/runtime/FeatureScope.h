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

namespace core {

/// A color that a control of the game takes, and what a feature calls it: packages bring it under that key.
struct ColorName {
    std::string_view Control;
    engine::ColorKey Own;
};

/// What a feature's package brings for everything that shows the feature. Whoever reads the package fills it
/// once and hands it out as a shared pointer: a window that is still open keeps its words and colors when the
/// package goes.
struct FeatureContent {
    /// The text for a key of the game, asked before the game's own. None: that serves.
    const std::string* FindText(std::string_view key, std::string_view language) const;

    std::shared_ptr<const TextTable> Texts;  // there may be none
    /// What the package's keys begin with, "um_postcard_": its "um_postcard_timer_d" stands in for
    /// "um_timer_d".
    std::string TextPrefix;
    std::string Language;  // they are shown in it whatever the game speaks; none: in the game's
    std::shared_ptr<const SdfFontFile> Fonts;  // for some or all styles; none: the game's
    /// By key, then by the theme's name: "day", "evening". A theme that lacks a color gets the first one
    /// there.
    std::map<std::string, std::map<std::string, engine::Color, std::less<>>, std::less<>> Colors;
    /// What the feature calls a color that a control of the game takes: "popup_title" may be
    /// "um_ev_core_popup_title". The package may bring it under either, or under any key between them.
    std::map<std::string, std::string, std::less<>> ColorNames;
    /// The game's id of a sound, and the id under which the package's own was given to the playback:
    /// "button_click" is "lantern_road/button_click". So two packages may both bring a click.
    std::map<std::string, std::string, std::less<>> Sounds;
};

/// Below its node, texts, fonts, colors and sounds come from one package first, then from the game. A
/// feature's screens, banners and cards stand below one:
///   node.GetOrAdd<core::FeatureScope>().Use(package.Content());
/// Labels, themed components, gradients and buttons ask the nearest one above them, so a template needs no
/// word about it. It may be filled before they are made or later; what is there then follows at once.
class FeatureScope final : public engine::Component {
public:
    /// The nearest one on this node or above it. None: the game's own serves.
    static const FeatureScope* Of(const engine::Node& node);

    /// None gives everything below back to the game.
    void Use(std::shared_ptr<const FeatureContent> content);
    const std::shared_ptr<const FeatureContent>& Content() const { return _content; }

    // ---- For those who show something. None: the game's own serves.
    const SdfFont* FindFont(ProjectFontStyle style) const;
    std::optional<engine::Color> FindColor(std::string_view key, std::string_view theme) const;
    /// The key that the feature has for it, or the one that was asked for.
    std::string_view ColorName(std::string_view key) const;
    /// The id to play: the package's own, or the one that was asked for.
    std::string_view SoundId(std::string_view id) const;

private:
    std::shared_ptr<const FeatureContent> _content;
};

/// A component that shows something of a scope: it is told when the scope above it gets another content.
class IFollowsFeatureScope {
public:
    virtual void OnFeatureScope() = 0;

protected:
    ~IFollowsFeatureScope() = default;
};

}  // namespace core
