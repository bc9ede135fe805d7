#pragma once

#include <cstdint>
#include <string>

namespace chance {

/// The seeds of a life's runs are this times the life's number, and the number of the run.
inline constexpr std::uint64_t RunsInLife = 1000;

/// Plays one run of the game with the data in this folder, from its start to its end or death. The same seed
/// gives the same run. Returns false if something was wrong: the diary in the folder says what.
bool PlayOnce(const std::string& folder, std::uint64_t seed, const std::string& servers);

}  // namespace chance
