#include "services/rewarded/RewardedAnalytics.h"

#include "engine/net/Reachability.h"
#include "platform/analytics/QuellMoorAnalytics.h"

namespace services {

using platform::QuellMoorAnalytics;

void RewardedAnalytics::StartWithoutPopup() {
    _popup = AnalyticsPopup::no_popup;
    _tries = 1;
}

void RewardedAnalytics::SendPopupOpen(const RewardedItem& item, OpenReason reason, bool isReady) {
    const bool isOffer = reason == OpenReason::show_popup;
    const bool isReachable = !engine::IsOffline();
    _tries = isOffer ? 0 : 1;
    _attempts = 0;
    _reason = isOffer && isReady ? AnalyticsShowReason::success
              : !isReachable     ? AnalyticsShowReason::no_internet
                                 : AnalyticsShowReason::no_ads;
    const bool isCustom = item.CustomContent || item.CustomOkAdButton || item.CustomCancelButton;
    _popup = !isOffer              ? AnalyticsPopup::no_ads
             : isCustom            ? AnalyticsPopup::custom
             : item.IsGraphicPopup ? AnalyticsPopup::icon_based
                                   : AnalyticsPopup::text_based;
    QuellMoorAnalytics::Create("rewarded_popup_open")
        .AddParam("reason", _reason)
        .AddParam("placement", item.Placement)
        .AddParam("is_ready", isReady ? 1 : 0)
        .AddParam("type", _popup)
        .Send();
}

void RewardedAnalytics::SendPopupAction(const RewardedItem& item, AnalyticsAction action, bool isReady) {
    if (action != AnalyticsAction::close) ++_attempts;
    if (action == AnalyticsAction::action) ++_tries;
    QuellMoorAnalytics::Create("rewarded_popup_action")
        .AddParam("action", action)
        .AddParam("attempt", _attempts)
        .AddParam("reason", _reason)
        .AddParam("placement", item.Placement)
        .AddParam("is_ready", isReady ? 1 : 0)
        .AddParam("type", _popup)
        .Send();
}

void RewardedAnalytics::SendPopupStatus(const RewardedItem& item, RewardOutcome outcome) const {
    QuellMoorAnalytics::Create("rewarded_popup_status")
        .AddParam("placement", item.Placement)
        .AddParam("type", _popup)
        .AddParam("state", static_cast<int>(outcome))
        .AddParam("attempt", _tries)
        .Send();
}

}  // namespace services
