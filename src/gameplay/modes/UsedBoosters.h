#pragma once

#include <string>
#include <utility>
#include <vector>

namespace gameplay {

/// The boosters that were used in a level, each with its count: {{"hint", "2"}, {"bomb", "0"}}.
using UsedBoosters = std::vector<std::pair<std::string, std::string>>;

}  // namespace gameplay
