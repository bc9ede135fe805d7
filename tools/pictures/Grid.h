#pragma once

#include "engine/draw/Pixels.h"

#include <cstddef>
#include <vector>

namespace tools {

/// Makes a picture so small that many fit on a sheet. Each new pixel is the average of those it replaces.
engine::Pixels Shrink(const engine::Pixels& from, int height);

/// Puts pictures of the same height side by side, row by row.
engine::Pixels Grid(const std::vector<engine::Pixels>& pictures, std::size_t columns);

}  // namespace tools
