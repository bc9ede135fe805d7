#include "services/rateus/RateUsAnalytics.h"

#include "platform/analytics/QuellMoorAnalytics.h"

#include <string>

namespace services::RateUsAnalytics {

namespace {
constexpr const char* moduleVersion = "1.11.2";
}

void SendDisplayEvent(int successCounter, Type type, Placement placement) {
    platform::QuellMoorAnalytics::Create("rate_us_display")
        .AddParam("game_number_complete", std::to_string(successCounter))
        .AddParam("type", type)
        .AddParam("placement", placement)
        .AddParam("module_ver", moduleVersion)
        .AddParam("reason", "planned")
        .Send();
}

void SendFailedEvent(
    int successCounter, Type type, Placement placement, const std::set<RateFailedReason>& reasons) {
    std::string list;
    for (const RateFailedReason reason : reasons) {
        if (!list.empty()) list += ',';
        list += engine::NameOf(reason);
    }
    platform::QuellMoorAnalytics::Create("rate_us_failed")
        .AddParam("game_number_complete", std::to_string(successCounter))
        .AddParam("reason", "[" + list + "]")
        .AddParam("type", type)
        .AddParam("placement", placement)
        .AddParam("module_ver", moduleVersion)
        .Send();
}

}  // namespace services::RateUsAnalytics
