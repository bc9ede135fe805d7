#pragma once

#include <cstdint>
#include <string>

namespace chance {

/// Opens each screen of the game, or that one, and lets something end, arrive or fail while it comes. False:
/// afterwards no level could be won, or something else was wrong; the terminal has it.
bool PlayMoments(std::uint64_t seed, const std::string& screenId = {});

}  // namespace chance
