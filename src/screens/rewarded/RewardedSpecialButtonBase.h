#pragma once

#include "services/rewarded/RewardedManager.h"

namespace screens {

/// Another way to get a reward than the video, such as paying. The settings of a reward can name a template
/// as its special button; the root of that template has a component of this type. It reports each tap, also
/// one that isn't paid in the end:
///   manager.SendAnalyticsPopupAction(services::AnalyticsAction::custom_button);
class RewardedSpecialButtonBase : public engine::Component {
public:
    void Fields(engine::Visitor&) {}

    engine::Event<> RewardedAccepted;  // raised when the player has earned the reward here
    /// Raised when the special button becomes busy or free. The values say whether the video's button and the
    /// cancel button must be locked.
    engine::Event<bool, bool> RequestFromButton;

    virtual void Show(services::RewardedManager& manager, bool isNoAd) = 0;
    /// Locks the button when a video opens or the popup closes. Unlocks it when the player may choose again.
    virtual void SetLockState(bool isLocked) = 0;
};

}  // namespace screens
