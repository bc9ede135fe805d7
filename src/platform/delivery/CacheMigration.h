#pragma once

#include "engine/data/Files.h"

namespace platform {

/// Older games kept what they knew of the cached files as JSON. Turns that into records, once.
void MigrateCacheToRecords(const engine::Path& folder);

}  // namespace platform
