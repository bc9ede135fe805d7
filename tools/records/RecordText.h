#pragma once

#include "core/serializer/RecordReader.h"
#include "engine/base/Result.h"

#include <string>
#include <string_view>

namespace tools {

/// Turns any container of stored records into readable text. Records that the game knows have names. All
/// other fields are shown by index and kind.
engine::Result<std::string, core::RecordFault> RecordText(std::string_view container);

}  // namespace tools
