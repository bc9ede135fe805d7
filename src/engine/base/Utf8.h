#pragma once

#include <string>
#include <string_view>

namespace engine {

/// Converts UTF-8 to characters. Bytes that aren't UTF-8 become U+FFFD, so any bytes give a text.
std::u32string FromUtf8(std::string_view text);
std::string ToUtf8(std::u32string_view characters);
std::u16string ToUtf16(std::u32string_view characters);
/// Says what is wrong if an editor has saved the file as UTF-16. Otherwise the result is empty.
std::string_view FaultOfEncoding(std::string_view bytes);
void AppendUtf8(std::string& text, char32_t character);

}  // namespace engine
