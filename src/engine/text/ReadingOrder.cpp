#include "engine/text/ReadingOrder.h"

#include <fribidi/fribidi.h>

#include <algorithm>

namespace engine {

std::vector<std::uint8_t> LevelsOf(std::u32string_view text, bool isFromRight) {
    std::vector<std::uint8_t> all(text.size(), isFromRight);
    constexpr char32_t firstFromRight = 0x590;
    if (!isFromRight && std::ranges::all_of(text, [](char32_t c) { return c < firstFromRight; })) return all;
    for (std::size_t begin = 0, end = 0; begin < text.size(); begin = end + 1) {
        end = std::min(text.find(U'\n', begin), text.size());
        const std::vector<FriBidiChar> line(text.begin() + static_cast<std::ptrdiff_t>(begin),
            text.begin() + static_cast<std::ptrdiff_t>(end));
        const auto length = static_cast<FriBidiStrIndex>(line.size());
        if (length == 0) continue;
        std::vector<FriBidiCharType> types(line.size());
        std::vector<FriBidiBracketType> brackets(line.size());
        std::vector<FriBidiLevel> levels(line.size());
        FriBidiParType direction = isFromRight ? FRIBIDI_PAR_RTL : FRIBIDI_PAR_LTR;
        fribidi_get_bidi_types(line.data(), length, types.data());
        // FriBidi takes only one paragraph, but a player's name may have other signs that end one.
        std::ranges::replace(types, FriBidiCharType{FRIBIDI_TYPE_BS}, FriBidiCharType{FRIBIDI_TYPE_WS});
        fribidi_get_bracket_types(line.data(), length, types.data(), brackets.data());
        if (fribidi_get_par_embedding_levels_ex(
                types.data(), brackets.data(), length, &direction, levels.data())) {
            std::ranges::copy(levels, all.begin() + static_cast<std::ptrdiff_t>(begin));
        }
    }
    return all;
}

}  // namespace engine
