#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// What a part of a text changes in the label's look.
struct CharacterLook {
    std::optional<engine::Color> Color;  // replaces the label's color
    std::optional<float> Alpha;          // replaces the alpha of the color
    float Size = 0;                      // the font size; 0 for the label's own
    bool IsBold = false;
    bool IsItalic = false;
    bool operator==(const CharacterLook&) const = default;
};

struct MarkedText {
    std::u32string Characters;          // without the tags
    std::vector<std::uint32_t> LookOf;  // for each character, the index of its look in `Looks`
    std::vector<CharacterLook> Looks;
};

/// Reads the tags `<color=#RRGGBB[AA]>`, `<alpha=#AA>`, `<size=n>`, `<b>`, `<i>` and their closing tags. All
/// else stays text. So do closing tags without an opening one, and tags beyond the limits for their number
/// and depth.
MarkedText ReadMarkup(std::string_view text);
MarkedText PlainText(std::string_view text);

}  // namespace engine
