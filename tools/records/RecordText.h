#pragma once

#include "core/serializer/RecordReader.h"
#include "engine/base/Result.h"

#include <string>
#include <string_view>

namespace tools {

/// Any container of stored records as text for people. Records that the game knows get their names;
/// all other fields are shown by index and kind.
engine::Result<std::string, core::RecordFault> RecordText(std::string_view container);

}  // namespace tools
