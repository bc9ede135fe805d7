#include "core/localization/ArabicFixer.h"

#include "engine/base/Utf8.h"
#include "engine/text/Markup.h"

#include <fribidi/fribidi.h>

#include <algorithm>
#include <array>

namespace core {

namespace {

/// The length of the markup tag with which a text begins. 0 if labels would show these letters as text.
std::size_t TagLength(std::string_view text) {
    const std::size_t end = text.find('>');
    if (!text.starts_with('<') || end == text.npos) return 0;
    std::string_view name = text.substr(0, end);
    name.remove_prefix(text.starts_with("</") ? 2 : 1);
    constexpr std::array<std::string_view, 5> names{"color", "alpha", "size", "b", "i"};
    return std::ranges::count(names, name.substr(0, name.find('='))) > 0 ? end + 1 : 0;
}

/// The length of the placeholder with which a text begins, such as "{0}". 0 if there is none.
std::size_t PlaceholderLength(std::string_view text) {
    const std::size_t end = text.find('}');
    return text.starts_with('{') && end != text.npos ? end + 1 : 0;
}

bool IsVowelSign(char32_t character) {
    const bool isPair = character >= 0xFC60 && character <= 0xFC62;  // two signs in one character
    return isPair || (character >= 0x064B && character <= 0x0653);
}

bool IsLetter(char32_t character) {
    return FRIBIDI_IS_STRONG(fribidi_get_bidi_type(character));
}

bool IsArabicLetter(char32_t character) {
    return IsLetter(character) && FRIBIDI_IS_RTL(fribidi_get_bidi_type(character));
}

}  // namespace

bool IsFromRight(std::string_view text, Tags tags, bool isGameArabic) {
    const std::u32string all =
        (tags == Tags::Markup ? engine::ReadMarkup(text) : engine::PlainText(text)).Characters;
    const auto first = std::ranges::find_if(all, &IsLetter);
    if (first == all.end()) return isGameArabic;
    return IsArabicLetter(*first) || (isGameArabic && std::any_of(first, all.end(), &IsArabicLetter));
}

std::string FixArabic(std::string_view text, Digits digits, Tags tags, Vowels vowels) {
    std::string fixed;
    while (!text.empty()) {
        const std::size_t kept =
            tags == Tags::Markup ? std::max(TagLength(text), PlaceholderLength(text)) : 0;
        const std::size_t end = kept > 0 ? kept : std::min(text.find_first_of("<{", 1), text.size());
        for (char32_t character : engine::FromUtf8(text.substr(0, end))) {
            if (vowels == Vowels::Dropped && IsVowelSign(character)) continue;
            const bool isDigit = character >= '0' && character <= '9';
            if (digits == Digits::Hindu && isDigit && kept == 0) character += 0x0660 - '0';
            engine::AppendUtf8(fixed, character);
        }
        text.remove_prefix(end);
    }
    return fixed;
}

}  // namespace core
