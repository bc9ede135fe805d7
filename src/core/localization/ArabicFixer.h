#pragma once

#include <string>
#include <string_view>

namespace core {

enum class Digits { Western, Hindu };
enum class Tags { Text, Markup };
enum class Vowels { Dropped, Shown };

enum class WritingDirection { LeftToRight, RightToLeft };

/// How a text wants to be read: as its letters do. Where it mixes scripts, an Arabic game reads it from the
/// right and all others as its first letter says; without any letter it goes with the game.
WritingDirection DirectionOf(std::string_view text, Tags tags, bool isGameArabic);

/// Any text for a label that breaks its lines by itself. From right to left, the label reverses its lines
/// (`RightToLeft`). Arabic letters are joined into their presentation forms; words, numbers and brackets that
/// run against the text are turned, so that they read well. Everyday texts do without vowel signs. Put values
/// into placeholders first. A text without Arabic that is read from the left stays as it is.
std::string FixArabic(std::string_view text,
    Digits digits = Digits::Hindu,
    Tags tags = Tags::Markup,
    WritingDirection direction = WritingDirection::RightToLeft,
    Vowels vowels = Vowels::Dropped);

}  // namespace core
