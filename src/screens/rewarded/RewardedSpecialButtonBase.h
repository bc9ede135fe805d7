#pragma once

#include "services/rewarded/RewardedManager.h"

namespace screens {

/// Another way to a reward than the video, such as paying for it. The template that a reward's settings name
/// as its special button has one on its root.
class RewardedSpecialButtonBase : public engine::Component {
public:
    void Fields(engine::Visitor&) {}

    engine::Event<> RewardedAccepted;  // the player has earned the reward here
    /// While it is busy: whether the video's button and the cancel button are locked.
    engine::Event<bool, bool> RequestFromButton;

    virtual void Show(services::RewardedManager& manager, bool isNoAd) = 0;
    /// A video is on its way, or the popup.
    virtual void SetLockState(bool isLocked) = 0;
};

}  // namespace screens
