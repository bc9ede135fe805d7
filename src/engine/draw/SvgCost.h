#pragma once

#include "engine/base/Result.h"

namespace pugi {
class xml_node;
}

namespace engine {

/// The time to draw a picture as large as pictures get, in seconds, roughly; or why it isn't allowed. A few
/// words in a drawing can keep a device busy for hours, such as a very long line with short dashes, or crash
/// the game. `side` is the longer side of its view box.
Result<float> SecondsOfSvg(const pugi::xml_node& document, float side);

}  // namespace engine
