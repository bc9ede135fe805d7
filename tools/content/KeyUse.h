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
    std::string Name;  // the attribute or function that gets the quoted text
    std::string Text;
    // Code marks the keys of texts and colors: `"common_ok"_text`, `"card"_color`.
    enum class Kind { Any, Text, Color } What = Kind::Any;
};

/// All quoted texts in src/ and in the assets, except in the texts' own files. Read once for each App.
const std::vector<Literal>& AllLiterals();
/// The quoted texts in a folder's content.
std::vector<Literal> LiteralsIn(const engine::Path& folder);

/// Whether the text is this key or builds it: "month_{0:00}_day", "dc_short_", "icons/" and "/settings" stand
/// for all keys of that form.
bool Names(std::string_view literal, std::string_view key);

}  // namespace tools
