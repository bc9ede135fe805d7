#pragma once

#include <string>
#include <vector>

namespace engine {

/// Texts on the screen that a reader would stumble over: a word broken in the middle, an end that is missing.
/// One line each, with the node's path.
std::vector<std::string> FindTextFaults();

}  // namespace engine
