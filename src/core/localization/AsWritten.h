#pragma once

#include <string>

namespace core {

class LocalizedSdfTextField;

/// Shows what players or servers wrote, letter by letter. Only the game's own texts have markup: "<size=70>"
/// in a rival's name is no size, and a line feed no second line.
void ShowAsWritten(LocalizedSdfTextField& field, std::string text);

}  // namespace core
