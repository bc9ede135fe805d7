#pragma once

#include "engine/base/Math.h"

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
    virtual void OpenPopup(const RewardedPopupVcSettings& settings) = 0;
    virtual void PopupClose() = 0;
    virtual void PopupBack() = 0;        // the back key
    virtual void PopupCrossClick() = 0;  // on top of closing it
    /// What a popup at the lower edge leaves undimmed, in screen pixels.
    virtual std::optional<engine::Box> GetMaskTarget() = 0;
};

}  // namespace services
