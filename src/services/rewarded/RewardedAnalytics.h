#pragma once

#include "engine/base/EnumNames.h"
#include "services/rewarded/RewardedSettings.h"

namespace services {

/// The reason why a popup about a reward opens.
enum class OpenReason {
    no_ads,     // the player wanted a video, and there is none
    show_popup  // the popup offers a video
};

/// The player's actions in the popup that offers a reward.
enum class AnalyticsAction { close, action, custom_button };
engine::AsWritten Names(AnalyticsAction);  // analytics events contain these names

enum class AnalyticsPopup { icon_based, text_based, no_ads, no_popup, custom };
engine::AsWritten Names(AnalyticsPopup);  // analytics events contain these names

enum class AnalyticsShowReason { no_ads, no_internet, success };
engine::AsWritten Names(AnalyticsShowReason);  // analytics events contain these names

/// What the player got from a request for a reward.
enum class RewardOutcome { Missed, Earned, EarnedBySpecialButton };

/// Reports the results of offers for rewarded videos: one status event for each request, and the steps before
/// it.
class RewardedAnalytics {
public:
    void StartWithoutPopup();
    void SendPopupOpen(const RewardedItem& item, OpenReason reason, bool isReady);
    void SendPopupAction(const RewardedItem& item, AnalyticsAction action, bool isReady);
    void SendPopupStatus(const RewardedItem& item, RewardOutcome outcome) const;

private:
    AnalyticsPopup _popup = AnalyticsPopup::no_popup;
    AnalyticsShowReason _reason = AnalyticsShowReason::success;
    int _tries = 0;     // taps that ask for a video
    int _attempts = 0;  // taps in this popup that ask for the reward, by any button
};

}  // namespace services
