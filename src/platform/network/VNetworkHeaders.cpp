#include "platform/network/VNetworkHeaders.h"

#include "engine/device/Device.h"
#include "platform/analytics/QuellMoorAnalytics.h"
#include "platform/native/IQuellAppController.h"

namespace platform {

namespace {

bool Set(engine::HttpRequest& request, const std::string& name, const std::string& value, const char* fault) {
    if (request.SetHeader(name, value)) return true;
    QuellMoorAnalytics::HandledException({"vnetwork",
        request.Url(),
        HandledExceptionReason::invalid_value,
        "'" + name + "':'" + value + "'",
        fault,
        "2.1.1"});
    return false;
}

}  // namespace

bool AssignHeaders(engine::HttpRequest& request,
    const engine::HttpHeaders& headers,
    bool isAbortedByBrokenHeader,
    const IQuellAppController& app) {
    for (const auto& [name, value] : headers) {
        if (Set(request, name, value, "invalid header (client)")) continue;
        const bool isNameless = name.empty();  // a slip that costs no request
        if (isAbortedByBrokenHeader && !isNameless) return false;
    }

    constexpr auto ownFault = "invalid header (auto)";
    Set(request, "user-agent", app.Vaid() + "/" + engine::Device().Version(), ownFault);
    Set(request, "X-QUELL-VAID", app.Vaid(), ownFault);
    Set(request, "X-QUELL-VUID", app.Vuid(), ownFault);

    const std::string connection = request.RequestHeader("connection").value_or("");
    if (connection.empty()) Set(request, "connection", "keep-alive", ownFault);
    if (connection.empty() || connection == "keep-alive") {
        Set(request, "keep-alive", "timeout=600, max=1000", ownFault);
    }
    return true;
}

}  // namespace platform
