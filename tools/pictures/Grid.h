#pragma once

#include "engine/draw/Pixels.h"

#include <cstddef>
#include <vector>

namespace tools {

/// So high that many find room on a sheet. Each pixel is the mean of those it covers.
engine::Pixels Shrink(const engine::Pixels& from, int height);

/// From left to right and top to bottom, all of one height.
engine::Pixels Grid(const std::vector<engine::Pixels>& pictures, std::size_t columns);

}  // namespace tools
