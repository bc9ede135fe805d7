#pragma once

#include "engine/data/Files.h"
#include "tools/month/Diary.h"

#include <string>
#include <vector>

namespace tools {

/// Compares what the running game has saved and reported with what the diary has seen: levels, stars, hints,
/// points, awards, settings, and the order of events in the log. Returns the differences; empty if there are
/// none.
std::vector<std::string> CompareBooks(const Diary& diary, const engine::Path& log);

}  // namespace tools
