#pragma once

#include <optional>

namespace services {

struct RewardedPopupVcSettings {
    // The order of the popup's canvas; none: the popup has its usual place among the windows.
    std::optional<int> SortingOrder;
    bool IsTitleEnabled = true;
};

/// Opens the popup that offers a reward for watching a video.
class IRewardedUiAdapter {
public:
    virtual ~IRewardedUiAdapter() = default;
    /// Returns false if no window can open, as between two scenes.
    virtual bool OpenPopup(const RewardedPopupVcSettings& settings) = 0;
    virtual void PopupClose() = 0;
    // What the back key and the cross of an offer do besides. In this game: nothing. The back key leaves the
    // offer open, and the cross closes it.
    virtual void PopupBack() {}
    virtual void PopupCrossClick() {}
};

}  // namespace services
