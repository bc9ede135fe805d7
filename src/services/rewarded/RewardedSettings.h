#pragma once

#include "engine/assets/Assets.h"
#include "engine/data/Keys.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Template.h"

#include <string>
#include <string_view>
#include <vector>

namespace services {

/// A reward for watching a video, and how it is offered.
struct RewardedItem {
    void Fields(engine::Visitor& visit);

    std::string Key;
    std::string Placement;  // the name that the ads use
    /// After this many attempts without a video the player gets the reward anyway; -1: never.
    int FreeAfter = -1;
    int CountRewards = 1;

    /// Whether a popup offers the reward before the video. Otherwise a popup opens only if there is no video.
    bool ShowPopup = false;
    bool IsBottomPopup = false;  // the offer is at the lower edge of the screen and has a cross to close it
    bool CloseByBackgroundClick = false;
    /// The part of the screen that a popup at the lower edge doesn't darken: a path in the window below, such
    /// as "content/sheet". Usually empty.
    std::string MaskTarget;

    // ---- What the offer shows
    bool IsTitleEnabled = true;
    engine::TextKey TitleKey;
    bool IsGraphicPopup = false;  // the offer has a picture
    engine::Lazy<engine::Sprite> Sprite;
    bool ShowGraphicBackground = true;
    bool WithCounter = false;  // shows the number of rewards on the popup's picture
    bool WithDescription = false;
    engine::TextKey DescriptionLocalizationKey;
    // The description for players who get the reward without a video. Empty: they see the usual description.
    engine::TextKey FreeDescriptionKey;
    engine::TextKey ButtonOkKey;
    engine::TextKey ButtonCancelKey;

    // ---- Templates that replace parts of the popup. Most rewards have none
    engine::Lazy<engine::Template> CustomContent;
    engine::Lazy<engine::Template> CustomOkAdButton;
    engine::Lazy<engine::Template> CustomCancelButton;

    /// Another way to get the reward, such as paying with coins.
    engine::Lazy<engine::Template> SpecialButton;
    int SpecialCountReward = 0;
    int SpecialPrice = 0;
};

struct RewardedManagerSettings {
    void Fields(engine::Visitor& visit);
    const RewardedItem* GetItemByKey(std::string_view key) const;

    int WaitSeconds = 7;  // seconds to wait for a video that isn't ready yet
    std::vector<RewardedItem> RewardedItems;
};

}  // namespace services
