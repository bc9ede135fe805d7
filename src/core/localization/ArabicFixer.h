#pragma once

#include <string>
#include <string_view>

namespace core {

enum class Digits { Western, Hindu };
enum class Tags { Text, Markup };
enum class Vowels { Dropped, Shown };

/// Whether a text runs from right to left. Its first letter decides, but in an Arabic game, any Arabic letter
/// makes it do so. Without letters, it runs as the game's language does.
bool IsFromRight(std::string_view text, Tags tags, bool isGameArabic);

/// Changes an Arabic text to what readers expect: with their own digits, and without vowel signs, which are
/// rare in everyday texts. Labels join and order the letters. Placeholders such as {0} stay for
/// `engine::Format`.
std::string FixArabic(std::string_view text,
    Digits digits = Digits::Hindu,
    Tags tags = Tags::Markup,
    Vowels vowels = Vowels::Dropped);

}  // namespace core
