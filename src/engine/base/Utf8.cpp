#include "engine/base/Utf8.h"

#include <array>

namespace engine {

namespace {

constexpr char32_t Replacement = 0xFFFD;

bool IsCharacter(char32_t code) {
    return code <= 0x10FFFF && !(code >= 0xD800 && code <= 0xDFFF);
}

}  // namespace

std::string_view FaultOfEncoding(std::string_view bytes) {
    constexpr std::size_t firstSigns = 4;  // in UTF-16, each common letter has a zero byte
    const bool isWide = bytes.substr(0, firstSigns).find('\0') != bytes.npos;
    return isWide ? "it is saved as UTF-16, and should be UTF-8" : "";
}

std::u32string FromUtf8(std::string_view text) {
    std::u32string characters;
    characters.reserve(text.size());
    for (std::size_t i = 0; i < text.size();) {
        const auto first = static_cast<unsigned char>(text[i++]);
        if (first < 0x80) {
            characters += first;
            continue;
        }
        const int more = first >= 0xF0 && first < 0xF8   ? 3
                         : first >= 0xE0 && first < 0xF0 ? 2
                         : first >= 0xC0 && first < 0xE0 ? 1
                                                         : 0;
        char32_t code = first & (0x3F >> more);
        int found = 0;
        for (; found < more && i < text.size() && (text[i] & 0xC0) == 0x80; ++found, ++i) {
            code = code << 6 | static_cast<char32_t>(text[i] & 0x3F);
        }
        constexpr std::array<char32_t, 4> least{0, 0x80, 0x800, 0x10000};
        const bool isWhole = more > 0 && found == more && code >= least[more];
        characters += isWhole && IsCharacter(code) ? code : Replacement;
    }
    return characters;
}

void AppendUtf8(std::string& text, char32_t character) {
    const char32_t code = IsCharacter(character) ? character : Replacement;
    const auto put = [&](char32_t lead, int shift) { text += static_cast<char>(lead | (code >> shift)); };
    const auto follow = [&](int shift) { text += static_cast<char>(0x80 | ((code >> shift) & 0x3F)); };
    if (code < 0x80) {
        put(0, 0);
    } else if (code < 0x800) {
        put(0xC0, 6);
        follow(0);
    } else if (code < 0x10000) {
        put(0xE0, 12);
        follow(6);
        follow(0);
    } else {
        put(0xF0, 18);
        follow(12);
        follow(6);
        follow(0);
    }
}

std::string ToUtf8(std::u32string_view characters) {
    std::string text;
    text.reserve(characters.size());
    for (const char32_t character : characters) AppendUtf8(text, character);
    return text;
}

std::u16string ToUtf16(std::u32string_view characters) {
    std::u16string units;
    for (const char32_t character : characters) {
        if (character < 0x10000) {
            units += static_cast<char16_t>(character);
        } else {
            units += static_cast<char16_t>(0xD7C0 + (character >> 10));
            units += static_cast<char16_t>(0xDC00 + (character & 0x3FF));
        }
    }
    return units;
}

}  // namespace engine
