#pragma once

#include "engine/data/Files.h"

namespace platform {

/// Older games kept the versions and checksums of cached files as JSON. This turns them into records, once.
void MigrateCacheToRecords(const engine::Path& folder);

}  // namespace platform
