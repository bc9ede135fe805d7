#pragma once

#include "engine/net/Http.h"

namespace platform {

class IQuellAppController;

/// Gives a request the caller's headers and those that all the makers' servers expect. False when one of the
/// caller's can't be sent and that forbids the request. Each such header is reported.
bool AssignHeaders(engine::HttpRequest& request,
    const engine::HttpHeaders& headers,
    bool isAbortedByBrokenHeader,
    const IQuellAppController& app);

}  // namespace platform
