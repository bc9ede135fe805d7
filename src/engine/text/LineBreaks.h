#pragma once

namespace engine {

/// Whether a character is a kind of space. At the end of a line, spaces may go beyond its width.
bool IsSpace(char32_t character);

/// Whether a new line may begin with `next`, if `before` and `last` are the characters in front of it. Thai
/// and similar languages write no spaces: their texts carry U+200B between words.
bool MayBreakBetween(char32_t before, char32_t last, char32_t next);

/// Whether a part of a Chinese sentence ends with this mark. It has no space behind it.
bool EndsClause(char32_t last);

}  // namespace engine
