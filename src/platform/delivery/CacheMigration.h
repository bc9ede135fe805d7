#pragma once

#include "engine/data/Files.h"

namespace platform {

/// Older versions of the game kept the versions and checksums of cached files as JSON. This function turns
/// them into records, once.
void MigrateCacheToRecords(const engine::Path& folder);

}  // namespace platform
