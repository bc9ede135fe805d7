#pragma once

#include "engine/base/Result.h"
#include "tools/sounds/Synth.h"

#include <string>
#include <vector>

namespace tools {

/// Reads a notes.txt; the one in assets/sounds tells how it is written.
engine::Result<std::vector<Score>> ReadNotes(const std::string& text);

}  // namespace tools
