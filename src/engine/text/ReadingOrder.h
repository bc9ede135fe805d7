#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace engine {

/// How deep each character lies in words that run against those around them: at odd levels they run from the
/// right. Numbers in Arabic stand at 2, for they are read from the left.
std::vector<std::uint8_t> LevelsOf(std::u32string_view text, bool isFromRight);

}  // namespace engine
