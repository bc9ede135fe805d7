#pragma once

#include "engine/net/Http.h"

namespace platform {

/// What the service needs to know to choose the right version of a resource for this device.
engine::HttpHeaders WharfHeaders();

}  // namespace platform
