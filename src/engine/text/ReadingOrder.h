#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace engine {

/// For each character, how deeply it is nested in text of other directions. Odd levels run from right to
/// left. For example, numbers in Arabic text have level 2, since they are read from left to right.
std::vector<std::uint8_t> LevelsOf(std::u32string_view text, bool isFromRight);

}  // namespace engine
