#pragma once

#include "engine/base/Result.h"

namespace pugi {
class xml_node;
}

namespace engine {

/// Estimates how many seconds it takes to draw an SVG picture in the largest size. The fault says why a
/// drawing isn't allowed. A few words in a drawing can keep a device busy for hours, such as a very long line
/// with short dashes, or crash the game. `side` is the longer side of the drawing's view box.
Result<float> SecondsOfSvg(const pugi::xml_node& document, float side);

}  // namespace engine
