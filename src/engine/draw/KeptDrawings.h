#pragma once

#include "engine/draw/Pixels.h"

namespace engine {

/// Does the same as `DrawSvg`, but keeps the result for the next start. Drawing would take half of the time
/// of a start.
Result<Pixels> DrawKeptSvg(std::string_view text, float scale);

}  // namespace engine
