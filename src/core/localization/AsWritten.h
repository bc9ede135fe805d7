#pragma once

#include <string>

namespace core {

class LocalizedSdfTextField;

/// Shows a text from players or servers without markup and line breaks. In a rival's name, "<size=70>" is no
/// tag.
void ShowAsWritten(LocalizedSdfTextField& field, std::string text);

}  // namespace core
