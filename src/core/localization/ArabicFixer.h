#pragma once

#include <string>
#include <string_view>

namespace core {

enum class Digits { Western, Hindu };
enum class Tags { Text, Markup };

/// Arabic for a label that reverses its lines (`RightToLeft`): letters joined into their presentation forms,
/// numbers, Latin words and brackets turned so that they read well once the line is reversed. The label may
/// break lines anywhere it likes. Vowel signs are dropped. Put values into placeholders first.
std::string FixArabic(std::string_view text, Digits digits = Digits::Hindu, Tags tags = Tags::Markup);

}  // namespace core
