#include "platform/delivery/WharfAnalytics.h"

#include "core/data/Outside.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/run/Posted.h"
#include "platform/analytics/QuellMoorAnalytics.h"

namespace platform {

namespace {
constexpr auto version = "1.7.2";
}

void ReportWharfFault(WharfFault reason, std::string object, std::string message) {
    engine::Log().Warning("resource " + object + ": " + message);
    QuellMoorAnalytics::Create("game_handled_exception")
        .AddParam("module", "Wharf")
        .AddParam("version", version)
        .AddParam("source", "Wharf")
        .AddParam("reason", reason)
        .AddParam("object", object)
        .AddParam("message", message)
        .Send();
}

void SendResourceState(std::string resourceId, ResourceState state) {
    engine::RunOnMain([resourceId = std::move(resourceId), state] {
        if (core::TheOutside().RemoteNumber("wharf_dev_analytics_enabled", 0) != 1) return;
        QuellMoorAnalytics::Create("wharf_resource_state")
            .AddParam("module_ver", version)
            .AddParam("version", engine::Device().Version())
            .AddParam("object", resourceId)
            .AddParam("state", state)
            .Send();
    });
}

}  // namespace platform
