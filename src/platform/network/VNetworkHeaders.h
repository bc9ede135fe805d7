#pragma once

#include "platform/network/VNetworkRequestModel.h"

namespace platform {

class IQuellAppController;

/// Adds the caller's headers to a request, and those that all the makers' servers expect. Returns false if
/// one of the caller's headers isn't allowed and the request can't be sent without it. Each such header is
/// reported.
bool AssignHeaders(
    engine::HttpRequest& request, const VNetworkRequestModel& model, const IQuellAppController& app);

}  // namespace platform
