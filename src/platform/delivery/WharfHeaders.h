#pragma once

#include "engine/net/Http.h"

namespace platform {

/// Facts about this device, from which the service chooses the right version of a resource.
engine::HttpHeaders WharfHeaders();

}  // namespace platform
