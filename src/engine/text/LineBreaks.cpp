#include "engine/text/LineBreaks.h"

#include <hb.h>

#include <string_view>

namespace engine {

namespace {

// Chinese and Japanese marks and small letters. `Closing` ones can't begin a line, `Opening` ones can't end
// one.
constexpr std::u32string_view Closing =
    U"、。，．：；？！％）］｝〉》」』】〕〗’”…‥・〜ー々ゝゞヽヾ!),.:;?]}%"
    U"ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ";
constexpr std::u32string_view Opening = U"（［｛〈《「『【〔〖‘“([{$";

bool Has(std::u32string_view set, char32_t character) {
    return set.find(character) != std::u32string_view::npos;
}

/// Whether a character is a word by itself, as in Chinese.
bool IsIdeograph(char32_t c) {
    return (c >= 0x2E80 && c < 0xA000) || (c >= 0xF900 && c < 0xFB00) || (c >= 0xFF00 && c < 0xFFF0) ||
           (c >= 0x20000 && c < 0x40000);
}

bool IsLetter(char32_t character) {
    const auto category = hb_unicode_general_category(hb_unicode_funcs_get_default(), character);
    return category >= HB_UNICODE_GENERAL_CATEGORY_LOWERCASE_LETTER &&
           category <= HB_UNICODE_GENERAL_CATEGORY_UPPERCASE_LETTER;
}

}  // namespace

bool IsSpace(char32_t c) {
    constexpr char32_t figureSpace = 0x2007, zeroWidthSpace = 0x200B, ideographicSpace = 0x3000;
    return c == ' ' || c == '\t' || c == ideographicSpace ||
           (c >= 0x2000 && c <= zeroWidthSpace && c != figureSpace);
}

bool MayBreakBetween(char32_t before, char32_t last, char32_t next) {
    if (IsSpace(next) || next == '\n') return false;
    if (IsSpace(last)) return true;
    const bool isHyphen = last == '-' || last == 0x2010 || last == 0x2013 || last == 0x2014;
    if (isHyphen) return IsLetter(before) && IsLetter(next);
    return (IsIdeograph(last) || IsIdeograph(next)) && !Has(Opening, last) && !Has(Closing, next);
}

bool EndsClause(char32_t last) {
    return Has(U"、。，：；？！…", last);
}

}  // namespace engine
