#include "platform/delivery/WharfAnalytics.h"

#include "core/data/Outside.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/run/Posted.h"
#include "platform/analytics/QuellMoorAnalytics.h"

namespace platform {

namespace {
constexpr auto WharfVersion = "1.7.2";
constexpr FailureReports failures("Wharf", WharfVersion);
}  // namespace

void ReportWharfFault(HandledExceptionReason reason, const std::string& object, const std::string& message) {
    engine::Log().Warning("resource " + object + ": " + message);
    failures.Report("Wharf", reason, object, message);
}

void SendResourceState(std::string resourceId, ResourceState state) {
    engine::RunOnMain([resourceId = std::move(resourceId), state] {
        if (core::TheOutside().RemoteNumber("wharf_dev_analytics_enabled", 0) != 1) return;
        QuellMoorAnalytics::Create("wharf_resource_state")
            .AddParam("module_ver", WharfVersion)
            .AddParam("version", engine::Device().Version())
            .AddParam("object", resourceId)
            .AddParam("state", state)
            .Send();
    });
}

}  // namespace platform
