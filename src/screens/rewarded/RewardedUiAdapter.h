#pragma once

#include "services/rewarded/IRewardedUiAdapter.h"

namespace screens {

/// Opens offers of rewarded videos over the present window.
class RewardedUiAdapter : public services::IRewardedUiAdapter {
public:
    bool OpenPopup(const services::RewardedPopupVcSettings& settings) override;
    void PopupClose() override;
};

}  // namespace screens
