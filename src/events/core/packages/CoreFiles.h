#pragma once

#include "core/data/ApplicationUtils.h"

namespace events {

/// The folder for downloaded packages and the server's last offers. All of it can be downloaded again.
inline engine::Path CoreFiles() {
    return core::ApplicationUtils::OpsResources() / "com.quellmoor.events.core";
}

}  // namespace events
