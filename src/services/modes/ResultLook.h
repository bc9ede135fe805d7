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
engine::InCamelCase Names(WinScreenButtonType);  // the names of the buttons in win_screen.xml

/// How a game mode wants the screen after a level, won or lost. The values here are those for levels of the
/// main sequence.
struct ResultLook {
    std::string ScreenId = std::string(Constants::ScreenId::WinScreen);
    /// The mode's own colors, texts and sounds. The keys of the background's colors begin with
    /// `quellkit_winscreen_background_`.
    std::shared_ptr<const core::FeatureContent> Feature = {};
    engine::ColorKey RaysKey = "quellkit_winscreen_rays_default"_color;
    engine::TextKey TitleKey = "win_screen_title"_text;
    std::vector<std::string> TitleValues = {};
    /// A smaller line below the title. Empty: there is none.
    engine::TextKey LineKey = {};
    std::vector<std::string> LineValues = {};

    /// A template over the lower edge of the win screen's picture, such as a star. `FillMark` may fill it.
    std::shared_ptr<const engine::Template> Mark = {};
    /// A template on the sheet, instead of the solved board.
    std::shared_ptr<const engine::Template> Picture = {};
    std::function<void(engine::Node&)> FillMark = {}, FillPicture = {};

    /// Whether there is confetti. A lost level has none.
    bool HasConfetti = true;
    /// Whether the features' cards appear below the picture.
    bool HasCards = true;
    /// Whether the device can't turn the screen while the cards appear.
    bool KeepsOrientation = false;
    /// Whether an ad may come before the title, and popups of the features after it. Without them, the level
    /// is celebrated only once, and not again when the player comes back from another screen.
    bool HasOffers = true;
    std::string ClickSoundId = "button_click";
    /// The buttons of the screen, and what a tap on each does.
    std::map<WinScreenButtonType, std::function<void()>> Buttons = {};
    // Texts that replace the usual ones on some of the buttons.
    std::map<WinScreenButtonType, engine::TextKey> ButtonTextKeys = {};
    /// What the back key does. Empty: nothing.
    std::function<void()> Back = {};
};

}  // namespace services
