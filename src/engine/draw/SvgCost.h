#pragma once

#include <string>

namespace pugi {
class xml_node;
}

namespace engine {

/// A few words of a drawing can keep a device busy for hours, such as a line to far away in short dashes, or
/// end the game. This is why such a one isn't drawn; empty: it is soon done. `side` is the longer one of its
/// view box.
std::string FaultOfLines(const pugi::xml_node& document, float side);

}  // namespace engine
