#pragma once

#include "engine/base/Result.h"
#include "tools/sounds/Synth.h"

#include <string>
#include <vector>

namespace tools {

/// Reads a notes.txt. The file in assets/sounds explains the format.
engine::Result<std::vector<Score>> ReadNotes(const std::string& text);

}  // namespace tools
