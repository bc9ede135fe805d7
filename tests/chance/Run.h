#pragma once

#include <cstdint>
#include <string>

namespace chance {

/// Plays one run of the game with the data in this folder, from its start to its end or death. The same seed
/// gives the same run. Returns false if something was wrong: the diary in the folder says what.
bool PlayOnce(const std::string& folder, std::uint64_t seed, const std::string& servers);

}  // namespace chance
