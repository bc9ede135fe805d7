#pragma once

#include "engine/data/Fields.h"

#include <string>
#include <vector>

namespace platform {

/// Where a server is, and how patient the game is with it. Each module that talks to one has such a record
/// in assets/settings.
struct ServerLink {
    void Fields(engine::Visitor& visit) { VISIT(Link, Timeout, RequestDelays); }
    std::string Link;
    int Timeout = 0;                                           // seconds for each request; 0 is none
    std::vector<int> RequestDelays = {30, 60, 120, 240, 300};  // seconds between attempts; the last repeats
};

}  // namespace platform
