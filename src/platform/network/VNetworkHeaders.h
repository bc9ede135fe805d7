#pragma once

#include "platform/network/VNetworkRequestModel.h"

namespace platform {

class IQuellAppController;

/// Gives a request the caller's headers and those that all the makers' servers expect. False when one of the
/// caller's can't be sent and that forbids the request. Each such header is reported.
bool AssignHeaders(
    engine::HttpRequest& request, const VNetworkRequestModel& model, const IQuellAppController& app);

}  // namespace platform
