#pragma once

#include "engine/data/Files.h"

#include <string>

namespace core {

/// What a folder and those in it hold, for developers: each saved record with its copies in the order in
/// which they were written, then all other files. Changes nothing.
std::string FilesInfo(const engine::Path& folder);

}  // namespace core
