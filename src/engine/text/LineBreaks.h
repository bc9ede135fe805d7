#pragma once

namespace engine {

/// Takes room but shows nothing; at a line's end it hangs over the edge.
bool IsSpace(char32_t character);

/// Whether a new line may begin with `next` when the text so far ends with `before`, `last`.
/// Thai and its neighbours write no spaces: their texts carry U+200B where a word ends.
bool MayBreakBetween(char32_t before, char32_t last, char32_t next);

}  // namespace engine
