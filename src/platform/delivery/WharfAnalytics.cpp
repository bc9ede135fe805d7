#include "platform/delivery/WharfAnalytics.h"

#include "core/container/GlobalContext.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/run/Posted.h"
#include "platform/analytics/QuellMoorAnalytics.h"
#include "platform/config/IConfigController.h"

namespace platform {

namespace {
constexpr auto WharfVersion = "1.7.2";
constexpr FailureReports WharfFailures("Wharf", WharfVersion);
}  // namespace

void ReportWharfFault(HandledExceptionReason reason, const std::string& object, const std::string& message) {
    engine::Log().Warning("resource " + object + ": " + message);
    WharfFailures.Report("Wharf", reason, object, message);
}

void SendResourceState(std::string resourceId, ResourceState state) {
    const auto send = [resourceId = std::move(resourceId), state](const IConfigController& config) {
        if (config.GetConfigValue("wharf_dev_analytics_enabled", 0) != 1) return;
        QuellMoorAnalytics::Create("wharf_resource_state")
            .AddParam("module_ver", WharfVersion)
            .AddParam("version", engine::Device().Version())
            .AddParam("object", resourceId)
            .AddParam("state", state)
            .Send();
    };
    // Expired files are deleted at the start, when the remote values haven't arrived yet.
    engine::RunOnMain([send] {
        core::GlobalContext& services = core::AllContexts();
        services.AddCallback<IConfigController>(services, send);
    });
}

}  // namespace platform
