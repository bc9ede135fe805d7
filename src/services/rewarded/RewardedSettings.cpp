#include "services/rewarded/RewardedSettings.h"

#include <algorithm>

namespace services {

void RewardedItem::Fields(RewardedItem& self, engine::Visitor& visit) {
    visit("key", self.Key);
    visit("placement", self.Placement);
    visit("freeAfter", self.FreeAfter);
    visit("countRewards", self.CountRewards);
    visit("showPopup", self.ShowPopup);
    visit("isBottomPopup", self.IsBottomPopup);
    visit("closeByBackgroundClick", self.CloseByBackgroundClick);
    visit("maskTarget", self.MaskTarget);
    visit("isTitleEnabled", self.IsTitleEnabled);
    visit("titleKey", self.TitleKey);
    visit("isGraphicPopup", self.IsGraphicPopup);
    visit("sprite", self.Sprite);
    visit("showGraphicBackground", self.ShowGraphicBackground);
    visit("withCounter", self.WithCounter);
    visit("withDescription", self.WithDescription);
    visit("descriptionLocalizationKey", self.DescriptionLocalizationKey);
    visit("freeDescriptionKey", self.FreeDescriptionKey);
    visit("buttonOkKey", self.ButtonOkKey);
    visit("buttonCancelKey", self.ButtonCancelKey);
    visit("customContent", self.CustomContent);
    visit("customOkAdButton", self.CustomOkAdButton);
    visit("customCancelButton", self.CustomCancelButton);
    visit("specialButton", self.SpecialButton);
    visit("specialCountReward", self.SpecialCountReward);
    visit("specialPrice", self.SpecialPrice);
}

void RewardedManagerSettings::Fields(RewardedManagerSettings& self, engine::Visitor& visit) {
    visit("waitSeconds", self.WaitSeconds);
    visit("rewardedItems", self.RewardedItems);
}

const RewardedItem* RewardedManagerSettings::GetItemByKey(std::string_view key) const {
    const auto found = std::find_if(
        RewardedItems.begin(), RewardedItems.end(), [key](const auto& item) { return item.Key == key; });
    return found == RewardedItems.end() ? nullptr : &*found;
}

}  // namespace services
