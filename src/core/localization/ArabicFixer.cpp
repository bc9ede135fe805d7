#include "core/localization/ArabicFixer.h"

#include "engine/base/Utf8.h"

#include <fribidi/fribidi.h>

#include <algorithm>
#include <array>
#include <string>
#include <vector>

namespace core {

namespace {

using TagStack = std::vector<std::string>;  // the tags that are open, the outermost first

struct Character {
    FriBidiChar Code;
    std::size_t Stack;                     // which tags are open around it
    std::vector<FriBidiChar> Vowels = {};  // the signs on this letter
};

/// "color" for <color=#FFFFFF> and </color>; nothing for what labels show as text.
std::string_view TagName(std::string_view tag) {
    tag.remove_prefix(tag.starts_with("</") ? 2 : 1);
    const std::string_view name = tag.substr(0, tag.find_first_of("=>"));
    constexpr std::array names{"color", "alpha", "size", "b", "i"};
    return std::find(names.begin(), names.end(), name) == names.end() ? std::string_view{} : name;
}

/// The text without its tags; each character knows those that are open around it.
std::vector<Character> TakeTags(std::string_view text, Tags tags, std::vector<TagStack>& stacks) {
    std::vector<Character> characters;
    stacks.assign(1, {});
    while (!text.empty()) {
        const std::size_t end = text.find('>');
        if (tags == Tags::Markup && text.front() == '<' && end != text.npos) {
            const std::string_view tag = text.substr(0, end + 1);
            if (const std::string_view name = TagName(tag); !name.empty()) {
                TagStack stack = stacks.back();
                if (!tag.starts_with("</")) {
                    stack.emplace_back(tag);
                } else if (const auto open = std::find_if(stack.rbegin(),
                               stack.rend(),
                               [name](const std::string& known) { return TagName(known) == name; });
                           open != stack.rend()) {
                    stack.erase(std::next(open).base());
                }
                stacks.push_back(std::move(stack));
                text.remove_prefix(end + 1);
                continue;
            }
        }
        const std::string_view plain = text.substr(0, std::max<std::size_t>(1, text.find('<', 1)));
        for (const char32_t code : engine::FromUtf8(plain)) characters.push_back({code, stacks.size() - 1});
        text.remove_prefix(plain.size());
    }
    return characters;
}

bool IsVowelSign(const Character& character) {
    return character.Code >= 0x064B && character.Code <= 0x0653;
}

bool IsLetter(const Character& character) {
    return FRIBIDI_IS_STRONG(fribidi_get_bidi_type(character.Code));
}

bool IsArabicLetter(const Character& character) {
    return IsLetter(character) && FRIBIDI_IS_RTL(fribidi_get_bidi_type(character.Code));
}

/// Letters join as if their signs weren't there.
void TakeVowels(std::vector<Character>& characters, Vowels vowels) {
    std::vector<Character> letters;
    for (Character& character : characters) {
        if (!IsVowelSign(character)) {
            letters.push_back(std::move(character));
        } else if (vowels == Vowels::Shown && !letters.empty()) {
            letters.back().Vowels.push_back(character.Code);
        }
    }
    characters = std::move(letters);
}

/// One paragraph, in the order in which its label wants it.
void FixParagraph(std::vector<Character>& characters, WritingDirection writing) {
    const auto length = static_cast<FriBidiStrIndex>(characters.size());
    if (length == 0) return;
    std::vector<FriBidiChar> codes;
    for (const Character& character : characters) codes.push_back(character.Code);

    std::vector<FriBidiCharType> types(codes.size());
    std::vector<FriBidiBracketType> brackets(codes.size());
    std::vector<FriBidiLevel> levels(codes.size());
    std::vector<FriBidiArabicProp> joins(codes.size());
    std::vector<FriBidiStrIndex> order(codes.size());
    const bool isFromRight = writing == WritingDirection::RightToLeft;
    FriBidiParType direction = isFromRight ? FRIBIDI_PAR_RTL : FRIBIDI_PAR_LTR;
    fribidi_get_bidi_types(codes.data(), length, types.data());
    fribidi_get_bracket_types(codes.data(), length, types.data(), brackets.data());
    if (!fribidi_get_par_embedding_levels_ex(
            types.data(), brackets.data(), length, &direction, levels.data())) {
        return;
    }
    fribidi_get_joining_types(codes.data(), length, joins.data());
    fribidi_join_arabic(types.data(), length, levels.data(), joins.data());
    fribidi_shape(
        FRIBIDI_FLAGS_DEFAULT | FRIBIDI_FLAGS_ARABIC, levels.data(), length, joins.data(), codes.data());

    for (std::size_t i = 0; i + 1 < codes.size(); ++i) {  // lam became one with the alef after it
        if (codes[i] != FRIBIDI_CHAR_FILL) continue;
        auto& vowels = characters[i + 1].Vowels;
        vowels.insert(vowels.begin(), characters[i].Vowels.begin(), characters[i].Vowels.end());
    }

    // Words that run against the text are turned; a line break between them would swap their order.
    for (std::size_t i = 0; i < codes.size(); ++i) {
        if (codes[i] == ' ' && (FRIBIDI_LEVEL_IS_RTL(levels[i]) != 0) != isFromRight) codes[i] = 0xA0;
    }
    for (std::size_t i = 0; i < order.size(); ++i) order[i] = static_cast<FriBidiStrIndex>(i);
    if (!fribidi_reorder_line(FRIBIDI_FLAGS_DEFAULT,
            types.data(),
            length,
            0,
            direction,
            levels.data(),
            nullptr,
            order.data())) {
        return;
    }

    if (isFromRight) std::reverse(order.begin(), order.end());  // the label does it once more
    std::vector<Character> fixed;
    for (const FriBidiStrIndex at : order) {
        const auto from = static_cast<std::size_t>(at);
        if (codes[from] == FRIBIDI_CHAR_FILL) continue;
        fixed.push_back({codes[from], characters[from].Stack, std::move(characters[from].Vowels)});
    }
    characters = std::move(fixed);
}

std::string Write(const std::vector<Character>& characters, const std::vector<TagStack>& stacks) {
    std::string text;
    const auto close = [&](const TagStack& stack) {
        for (auto tag = stack.rbegin(); tag != stack.rend(); ++tag) {
            text.append("</").append(TagName(*tag)).append(">");
        }
    };
    std::size_t open = 0;
    for (const Character& character : characters) {
        if (stacks[character.Stack] != stacks[open]) {
            close(stacks[open]);
            for (const std::string& tag : stacks[character.Stack]) text += tag;
        }
        open = character.Stack;
        engine::AppendUtf8(text, character.Code);
        for (const FriBidiChar vowel : character.Vowels) engine::AppendUtf8(text, vowel);
    }
    close(stacks[open]);
    return text;
}

}  // namespace

WritingDirection DirectionOf(std::string_view text, Tags tags, bool isGameArabic) {
    using enum WritingDirection;
    std::vector<TagStack> stacks;
    const std::vector<Character> all = TakeTags(text, tags, stacks);
    const auto first = std::find_if(all.begin(), all.end(), &IsLetter);
    if (first == all.end()) return isGameArabic ? RightToLeft : LeftToRight;
    const bool isFromRight =
        IsArabicLetter(*first) || (isGameArabic && std::any_of(first, all.end(), &IsArabicLetter));
    return isFromRight ? RightToLeft : LeftToRight;
}

std::string FixArabic(
    std::string_view text, Digits digits, Tags tags, WritingDirection direction, Vowels vowels) {
    std::vector<TagStack> stacks;
    std::vector<Character> characters = TakeTags(text, tags, stacks);
    const bool isFromLeft = direction == WritingDirection::LeftToRight;
    if (isFromLeft && std::none_of(characters.begin(), characters.end(), &IsArabicLetter)) {
        return std::string(text);
    }
    TakeVowels(characters, vowels);
    if (digits == Digits::Hindu) {
        for (Character& character : characters) {
            if (character.Code >= '0' && character.Code <= '9') character.Code += 0x0660 - '0';
        }
    }
    std::vector<Character> fixed;
    for (auto begin = characters.begin(); begin != characters.end();) {
        const auto end =
            std::find_if(begin, characters.end(), [](const Character& c) { return c.Code == '\n'; });
        std::vector<Character> paragraph(begin, end);
        FixParagraph(paragraph, direction);
        fixed.insert(fixed.end(), paragraph.begin(), paragraph.end());
        if (end == characters.end()) break;
        fixed.push_back(*end);
        begin = std::next(end);
    }
    return Write(fixed, stacks);
}

}  // namespace core
