#pragma once

#include "engine/data/Files.h"

#include <string>
#include <string_view>
#include <vector>

namespace tools {

/// A quoted text in the game's code or content, with its place.
struct Literal {
    std::string File;
    int Line;
    std::string Name;  // what it is given to: an attribute, or the function called with it
    std::string Text;
    enum class Kind { Any, Text, Color } What = Kind::Any;  // `"common_ok"_text`, `"card"_color` in code
};

/// From src/ beside the assets, and from the assets except the texts themselves. An App reads them once.
const std::vector<Literal>& AllLiterals();
/// From a folder's content.
std::vector<Literal> LiteralsIn(const engine::Path& folder);

/// Whether the text names the key, or builds it: "month_{0:00}_day" and "dc_short_" are all keys of that
/// form.
bool Names(std::string_view literal, std::string_view key);

}  // namespace tools
