#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace tools {

/// All includes below `src/` that the order of modules forbids, as "file:line: must not use that".
std::vector<std::string> WrongIncludes(const std::filesystem::path& sources);

}  // namespace tools
