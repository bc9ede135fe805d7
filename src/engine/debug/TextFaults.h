#pragma once

#include <string>
#include <vector>

namespace engine {

/// Finds visible texts with faults: a word that is broken in the middle, or an end that is missing. Each line
/// has the node's path.
std::vector<std::string> FindTextFaults();

}  // namespace engine
