#pragma once

#include "engine/draw/Pixels.h"

#include <cstddef>
#include <vector>

namespace tools {

/// Puts pictures of the same height side by side, row by row.
engine::Pixels Grid(const std::vector<engine::Pixels>& pictures, std::size_t columns);

}  // namespace tools
