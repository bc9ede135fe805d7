#pragma once

#include "core/data/ApplicationUtils.h"

namespace events {

/// What the core has downloaded. All of it can be had again.
inline engine::Path CoreFiles() {
    return core::ApplicationUtils::OpsResources() / "com.quellmoor.events.core";
}

}  // namespace events
