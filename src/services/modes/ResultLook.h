#pragma once

#include "core/runtime/FeatureScope.h"
#include "engine/base/EnumNames.h"
#include "engine/data/Keys.h"
#include "engine/scene/Template.h"
#include "services/Constants.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace services {

enum class WinScreenButtonType { Next, Main, Continue };
engine::InCamelCase Names(WinScreenButtonType);  // the buttons of win_screen.xml

/// What a game mode makes of the screen after a level, won or lost. As it stands here, it is that of the main
/// road's levels.
struct ResultLook {
    std::string ScreenId = std::string(Constants::ScreenId::WinScreen);
    /// The mode's own colors, texts and sounds; the background's are `quellkit_winscreen_background_…`.
    std::shared_ptr<const core::FeatureContent> Feature = {};
    engine::ColorKey RaysKey = "quellkit_winscreen_rays_default"_color;  // the color around the picture
    engine::TextKey TitleKey = "win_screen_title"_text;
    std::vector<std::string> TitleValues = {};
    /// A smaller line below it. None: no line.
    engine::TextKey LineKey = {};
    std::vector<std::string> LineValues = {};

    /// Lies over the picture's lower edge, such as a star; code may fill it.
    std::shared_ptr<const engine::Template> Mark = {};
    /// On the picture's sheet in place of the solved board.
    std::shared_ptr<const engine::Template> Picture = {};
    std::function<void(engine::Node&)> FillMark = {}, FillPicture = {};

    /// Confetti flies. There is nothing to celebrate in a lost level.
    bool HasConfetti = true;
    /// The features' cards come below the picture.
    bool HasCards = true;
    /// Only these are there.
    std::map<WinScreenButtonType, std::function<void()>> Buttons = {};
    std::map<WinScreenButtonType, engine::TextKey> ButtonTextKeys = {};  // those that don't read as usual
    /// What the back key does. None: nothing.
    std::function<void()> Back = {};
};

}  // namespace services
