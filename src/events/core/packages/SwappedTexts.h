#pragma once

#include "engine/base/Result.h"

#include <string>
#include <string_view>

namespace events {

/// An event may have words of its own for texts of its kind: `<item key="…_title" value="sea_title"/>` lets
/// the title read as the other text. Both files are XML; what comes back is the first one with those changes.
engine::Result<std::string> SwapTexts(std::string_view texts, std::string_view swaps);

}  // namespace events
