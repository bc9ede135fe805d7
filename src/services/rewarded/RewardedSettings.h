#pragma once

#include "engine/assets/Assets.h"
#include "engine/data/Keys.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Template.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace services {

/// A reward for watching a video, and how it is offered.
struct RewardedItem {
    void Fields(engine::Visitor& visit);

    std::string Key;
    std::string Placement;  // as the ads know it
    /// After so many tries without a video the reward is given all the same; -1: never.
    int FreeAfter = -1;
    int CountRewards = 1;

    /// An offer comes before the video. Without it, a popup opens only when there is no video.
    bool ShowPopup = false;
    bool IsBottomPopup = false;  // at the lower edge of the screen, closed by a cross
    bool CloseByBackgroundClick = false;
    /// What such a popup doesn't dim: a path in the window below, such as "content/sheet". Mostly none.
    std::string MaskTarget;

    // ---- What the offer shows
    bool IsTitleEnabled = true;
    engine::TextKey TitleKey;
    bool IsGraphicPopup = false;  // with a picture
    engine::Lazy<engine::Sprite> Sprite;
    bool ShowGraphicBackground = true;
    bool WithCounter = false;  // how many there are, on the picture
    bool WithDescription = false;
    engine::TextKey DescriptionLocalizationKey;
    engine::TextKey FreeDescriptionKey;  // for who gets it without a video; empty: the same
    engine::TextKey ButtonOkKey;
    engine::TextKey ButtonCancelKey;

    // ---- Parts of its own in place of the usual ones; mostly none
    engine::Lazy<engine::Template> CustomContent;
    engine::Lazy<engine::Template> CustomOkAdButton;
    engine::Lazy<engine::Template> CustomCancelButton;

    /// Another way to the reward, such as paying with coins.
    engine::Lazy<engine::Template> SpecialButton;
    int SpecialCountReward = 0;
    int SpecialPrice = 0;
};

struct RewardedManagerSettings {
    void Fields(engine::Visitor& visit);
    const RewardedItem* GetItemByKey(std::string_view key) const;

    int WaitSeconds = 7;  // for a video that isn't ready yet
    std::vector<RewardedItem> RewardedItems;
};

}  // namespace services
