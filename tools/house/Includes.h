#pragma once

#include <string>
#include <string_view>

namespace tools {

/// Why that line of `file`, a path below `src/`, must not include what it does; empty when it may.
std::string FaultOfInclude(std::string_view file, std::string_view line);

}  // namespace tools
