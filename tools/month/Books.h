#pragma once

#include "engine/data/Files.h"
#include "tools/month/Diary.h"

#include <string>
#include <vector>

namespace tools {

/// What the running game has stored and reported against what the diary saw won and given: levels, stars,
/// hints, points, awards, settings, and the order of the log's events. Empty when all agree.
std::vector<std::string> CompareBooks(const Diary& diary, const engine::Path& log);

}  // namespace tools
