#pragma once

#include "engine/draw/Pixels.h"

namespace engine {

/// The same as `DrawSvg`, which takes half of a start. Each drawing is kept for the next one.
Result<Pixels> DrawKeptSvg(std::string_view text, float scale);

}  // namespace engine
