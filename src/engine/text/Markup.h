#pragma once

#include "engine/base/Math.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// How a part of a text differs from the rest.
struct CharacterLook {
    std::optional<engine::Color> Color;  // in place of the label's
    std::optional<float> Alpha;          // in place of the colour's
    float Size = 0;                      // 0: the label's
    bool IsBold = false;
    bool IsItalic = false;
    bool operator==(const CharacterLook&) const = default;
};

struct MarkedText {
    std::u32string Characters;          // without the tags
    std::vector<std::uint32_t> LookOf;  // for each character its place in Looks
    std::vector<CharacterLook> Looks;
};

/// Reads `<color=#RRGGBB[AA]>`, `<alpha=#AA>`, `<size=n>`, `<b>`, `<i>` and their closing tags.
/// Everything else stays text, also a closing tag that closes nothing and what a sane text never has:
/// hundreds of looks, or tags dozens deep.
MarkedText ReadMarkup(std::string_view text);
MarkedText PlainText(std::string_view text);

}  // namespace engine
