#pragma once

#include "engine/data/Fields.h"

#include <string>
#include <vector>

namespace platform {

/// The address of a server, and how long the game waits for it. Each module with a server has such a record
/// in assets/settings.
struct ServerLink {
    void Fields(engine::Visitor& visit) { VISIT(Link, Timeout, RequestDelays); }
    std::string Link;
    int Timeout = 0;  // seconds for each request; 0: no limit
    // Seconds between attempts; the last value repeats.
    std::vector<int> RequestDelays = {30, 60, 120, 240, 300};
};

}  // namespace platform
