#pragma once

#include "engine/data/Files.h"

#include <string>

namespace core {

/// Lists the content of a folder and its inner folders, for developers: first each record with its copies,
/// the oldest first, then all other files.
std::string FilesInfo(const engine::Path& folder);

}  // namespace core
