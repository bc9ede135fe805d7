#pragma once

#include "engine/base/EnumNames.h"
#include "services/rewarded/RewardedSettings.h"

namespace services {

/// Why a popup opens.
enum class OpenReason {
    no_ads,     // a video was wanted, and there is none
    show_popup  // it offers the video
};

/// What the player does in it.
enum class AnalyticsAction { close, action, custom_button };
engine::AsWritten Names(AnalyticsAction);  // the log's words

enum class AnalyticsPopup { icon_based, text_based, no_ads, no_popup, custom };
engine::AsWritten Names(AnalyticsPopup);  // the log's words

enum class AnalyticsShowReason { no_ads, no_internet, success };
engine::AsWritten Names(AnalyticsShowReason);  // the log's words

/// How a request ended for the player.
enum class RewardOutcome { Missed, Earned, EarnedBySpecialButton };

/// Reports how offers of rewarded videos fare: one status event for each request, and what led to it.
class RewardedAnalytics {
public:
    void StartWithoutPopup();
    void SendPopupOpen(const RewardedItem& item, OpenReason reason, bool isReady);
    void SendPopupAction(const RewardedItem& item, AnalyticsAction action, bool isReady);
    void SendPopupStatus(const RewardedItem& item, RewardOutcome outcome) const;

private:
    AnalyticsPopup _popup = AnalyticsPopup::no_popup;
    AnalyticsShowReason _reason = AnalyticsShowReason::success;
    int _tries = 0;     // to see a video
    int _attempts = 0;  // to get the reward in this popup by any button
};

}  // namespace services
