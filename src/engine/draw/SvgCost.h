#pragma once

#include <string>

namespace pugi {
class xml_node;
}

namespace engine {

/// Says why a drawing isn't allowed, or returns an empty text. A few words in a drawing can keep a device
/// busy for hours, such as a very long line with short dashes, or crash the game. `side` is the longer side
/// of its view box.
std::string FaultOfLines(const pugi::xml_node& document, float side);

}  // namespace engine
