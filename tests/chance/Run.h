#pragma once

#include <cstdint>
#include <string>

namespace chance {

/// One run of the game in that folder, from its start to its end or death. The same seed does the same.
/// False: something was wrong, and the diary there has it.
bool PlayOnce(const std::string& folder, std::uint64_t seed, const std::string& servers);

}  // namespace chance
