#pragma once

#include "engine/base/Result.h"

#include <string>
#include <string_view>

namespace core {

/// A text as an object record (MS-NRBF), in which other systems keep their values.
std::string WriteObjectText(std::string_view text);
/// A record may name any type, but only a text is ever made of it: everything else is refused.
engine::Result<std::string> ReadObjectText(std::string_view record);

}  // namespace core
