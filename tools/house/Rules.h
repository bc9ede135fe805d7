#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace tools {

/// Each line below `src/` that breaks a rule of the house, as "file:line: what is wrong".
std::vector<std::string> HouseFaults(const std::filesystem::path& sources);

}  // namespace tools
