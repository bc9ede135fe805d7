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

/// An Arabic text as readers expect it: with their digits, and without vowel signs, which everyday texts
/// don't have. Labels join the letters and put them in order.
std::string FixArabic(std::string_view text,
    Digits digits = Digits::Hindu,
    Tags tags = Tags::Markup,
    Vowels vowels = Vowels::Dropped);

}  // namespace core
