#pragma once

#include "screens/rewarded/RewardedSpecialButtonBase.h"
#include "ui/kit/QuellAnimatedButton.h"

namespace screens {

/// An example of a special button, to start from: a price that isn't really paid. It is for a kit/button.
///   ./play --assets assets/gallery/priced --open rewarded_popup
class RewardedSpecialButtonSample final : public RewardedSpecialButtonBase {
public:
    using Needs = engine::With<ui::QuellAnimatedButton>;

    void Show(services::RewardedManager& manager, bool isNoAd) override;
    void SetLockState(bool isLocked) override { Get<ui::QuellAnimatedButton>()->SetInteractable(!isLocked); }
};

}  // namespace screens
