#pragma once

#include <string>
#include <vector>

namespace engine {

/// Finds visible texts that break a word in the middle or lack their end. Each line of the result begins with
/// the path of the text's node.
std::vector<std::string> FindTextFaults();

}  // namespace engine
