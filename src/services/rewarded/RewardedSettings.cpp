#include "services/rewarded/RewardedSettings.h"

#include <algorithm>

namespace services {

void RewardedItem::Fields(engine::Visitor& visit) {
    VISIT(Key,
        Placement,
        FreeAfter,
        CountRewards,
        ShowPopup,
        IsBottomPopup,
        CloseByBackgroundClick,
        MaskTarget,
        IsTitleEnabled,
        TitleKey,
        IsGraphicPopup,
        Sprite,
        ShowGraphicBackground,
        WithCounter,
        WithDescription,
        DescriptionLocalizationKey,
        FreeDescriptionKey,
        ButtonOkKey,
        ButtonCancelKey,
        CustomContent,
        CustomOkAdButton,
        CustomCancelButton,
        SpecialButton,
        SpecialCountReward,
        SpecialPrice);
}

void RewardedManagerSettings::Fields(engine::Visitor& visit) {
    VISIT(WaitSeconds, RewardedItems);
}

const RewardedItem* RewardedManagerSettings::GetItemByKey(std::string_view key) const {
    const auto found =
        std::ranges::find_if(RewardedItems, [key](const auto& item) { return item.Key == key; });
    return found == RewardedItems.end() ? nullptr : &*found;
}

}  // namespace services
