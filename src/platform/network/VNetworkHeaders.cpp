#include "platform/network/VNetworkHeaders.h"

#include "engine/device/Device.h"
#include "platform/analytics/QuellMoorAnalytics.h"
#include "platform/native/IQuellAppController.h"

namespace platform {

namespace {

constexpr core::FailureReports NetworkFailures("vnetwork", "2.1.1");

bool Set(engine::HttpRequest& request, const std::string& name, const std::string& value, const char* fault) {
    if (request.SetHeader(name, value)) return true;
    NetworkFailures.Report(
        request.Url(), HandledExceptionReason::invalid_value, "'" + name + "':'" + value + "'", fault);
    return false;
}

}  // namespace

bool AssignHeaders(
    engine::HttpRequest& request, const VNetworkRequestModel& model, const IQuellAppController& app) {
    for (const auto& [name, value] : model.Headers) {
        if (Set(request, name, value, "invalid header (client)")) continue;
        // A header without a name is a mistake, but the request can still be sent.
        const bool isNameless = name.empty();
        const auto& isAborted = model.IsAbortedByBrokenHeader;
        if (!isNameless && (!isAborted || isAborted(name))) return false;
    }

    const auto setOwn = [&](const char* name, const std::string& value) {
        Set(request, name, value, "invalid header (auto)");
    };
    setOwn("user-agent", app.Vaid() + "/" + engine::Device().Version());
    // An unknown id is sent as an empty one, but not to servers that get their ids from the module.
    for (const auto& [name, id] : {std::pair("X-QUELL-VAID", app.Vaid()), {"X-QUELL-VUID", app.Vuid()}}) {
        if (!model.HasOwnIds || (!id.empty() && !request.RequestHeader(name))) setOwn(name, id);
    }

    const std::string connection = request.RequestHeader("connection").value_or("");
    if (connection.empty()) setOwn("connection", "keep-alive");
    if (connection.empty() || connection == "keep-alive") setOwn("keep-alive", "timeout=600, max=1000");
    return true;
}

}  // namespace platform
