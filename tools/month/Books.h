#pragma once

#include "engine/data/Files.h"
#include "tools/month/Diary.h"

#include <string>
#include <vector>

namespace tools {

/// What the running game has stored against what the diary saw won and given. Empty when they agree.
std::vector<std::string> CompareWithGame(const Diary& diary);

/// The log of events: each level that was finished had begun, none twice, and as many as were won.
std::vector<std::string> CompareWithLog(const Diary& diary, const engine::Path& log);

}  // namespace tools
