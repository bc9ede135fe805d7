#include "services/rateus/RateUsAnalytics.h"

#include "engine/data/ValueText.h"
#include "platform/analytics/QuellMoorAnalytics.h"

#include <string>

namespace services::RateUsAnalytics {

namespace {

platform::QuellMoorAnalytics Create(const char* event, int successCounter) {
    return platform::QuellMoorAnalytics::Create(event).AddParam(
        "game_number_complete", std::to_string(successCounter));
}

}  // namespace

void SendDisplayEvent(int successCounter, Type type, Placement placement, Reason reason) {
    Create("rate_us_display", successCounter)
        .AddParam("type", type)
        .AddParam("placement", placement)
        .AddParam("module_ver", ModuleVersion)
        .AddParam("reason", reason)
        .Send();
}

void SendFailedEvent(
    int successCounter, Type type, Placement placement, const std::set<RateFailedReason>& reasons) {
    const std::string list = engine::Join(reasons, ",", engine::NameOf<RateFailedReason>);
    Create("rate_us_failed", successCounter)
        .AddParam("reason", "[" + list + "]")
        .AddParam("type", type)
        .AddParam("placement", placement)
        .AddParam("module_ver", ModuleVersion)
        .Send();
}

void SendActionEvent(
    int successCounter, Type type, Placement placement, PopupAction action, std::string_view scenario) {
    auto event = Create("rate_us_action", successCounter);
    event.AddParam("type", type)
        .AddParam("action", action)
        .AddParam("placement", placement)
        .AddParam("module_ver", ModuleVersion);
    if (!scenario.empty()) event.AddParam("scenario", scenario);
    event.Send();
}

}  // namespace services::RateUsAnalytics
