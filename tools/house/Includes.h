#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace tools {

/// Each include below `src/` that points the wrong way, as "file:line: must not use that".
std::vector<std::string> WrongIncludes(const std::filesystem::path& sources);

}  // namespace tools
