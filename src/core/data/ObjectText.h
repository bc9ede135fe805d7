#pragma once

#include "engine/base/Result.h"

#include <string>
#include <string_view>

namespace core {

/// Writes a text as an object record (MS-NRBF), a form that other systems use for their values.
std::string WriteObjectText(std::string_view text);
/// Reads the text of an object record. Refuses records of any other type, since they could create unwanted
/// objects.
engine::Result<std::string> ReadObjectText(std::string_view record);

}  // namespace core
