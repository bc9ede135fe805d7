#pragma once

#include "services/rewarded/IRewardedUiAdapter.h"

namespace screens {

/// Offers of rewarded videos open over whatever window the player is in.
class RewardedUiAdapter final : public services::IRewardedUiAdapter {
public:
    bool OpenPopup(const services::RewardedPopupVcSettings& settings) override;
    void PopupClose() override;
};

}  // namespace screens
