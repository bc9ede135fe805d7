#pragma once

#include <string>
#include <string_view>

namespace tools {

/// Why this line of a file must not include what it includes; empty if it may. `file` is a path below `src/`.
std::string FaultOfInclude(std::string_view file, std::string_view line);

}  // namespace tools
