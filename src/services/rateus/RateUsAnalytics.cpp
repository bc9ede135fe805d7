#include "services/rateus/RateUsAnalytics.h"

#include "platform/analytics/QuellMoorAnalytics.h"

#include <string>

namespace services::RateUsAnalytics {

namespace {
constexpr const char* moduleVersion = "1.11.2";
constexpr const char* ownDialog = "standart";  // the device's; spelled as the event log knows it
}  // namespace

void SendDisplayEvent(int successCounter, Placement placement) {
    platform::QuellMoorAnalytics::Create("rate_us_display")
        .AddParam("game_number_complete", std::to_string(successCounter))
        .AddParam("type", ownDialog)
        .AddParam("placement", placement)
        .AddParam("module_ver", moduleVersion)
        .AddParam("reason", "planned")
        .Send();
}

void SendFailedEvent(int successCounter, Placement placement, const std::set<RateFailedReason>& reasons) {
    std::string list;
    for (const RateFailedReason reason : reasons) {
        if (!list.empty()) list += ',';
        list += engine::NameOf(reason);
    }
    platform::QuellMoorAnalytics::Create("rate_us_failed")
        .AddParam("game_number_complete", std::to_string(successCounter))
        .AddParam("reason", "[" + list + "]")
        .AddParam("type", ownDialog)
        .AddParam("placement", placement)
        .AddParam("module_ver", moduleVersion)
        .Send();
}

}  // namespace services::RateUsAnalytics
