#pragma once

#include <cstdint>
#include <string>

namespace chance {

/// Opens each screen of the game, or only the given one, and lets something end, arrive or fail while the
/// screen appears. Returns false if the game had a fault, or if no level could be won afterwards. The
/// terminal shows the reason.
bool PlayMoments(std::uint64_t seed, const std::string& screenId = {});

}  // namespace chance
