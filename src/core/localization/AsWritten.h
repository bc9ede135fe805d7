#pragma once

#include <string>

namespace core {

class LocalizedSdfTextField;

/// Shows a text from players or servers exactly as it was written: "<size=70>" in a player's name is shown,
/// and doesn't change the size. Only line breaks and tabs become spaces.
void ShowAsWritten(LocalizedSdfTextField& field, std::string text);
/// For narrow places: puts the first word of a player's name on a line of its own. Show the result in a label
/// without markup.
std::string GetTwoLinesUsername(std::string name);

}  // namespace core
