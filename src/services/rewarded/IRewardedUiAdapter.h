#pragma once

#include <optional>

namespace services {

struct RewardedPopupVcSettings {
    std::optional<int> SortingOrder;  // of the popup's canvas; none: where the window stands
    bool IsTitleEnabled = true;
};

/// Where offers are shown: the game's windows.
class IRewardedUiAdapter {
public:
    virtual ~IRewardedUiAdapter() = default;
    /// False when there is no place for it: between two scenes.
    virtual bool OpenPopup(const RewardedPopupVcSettings& settings) = 0;
    virtual void PopupClose() = 0;
};

}  // namespace services
