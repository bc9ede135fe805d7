#pragma once

#include "engine/base/Math.h"
#include "engine/base/Result.h"

#include <string_view>

namespace engine {

/// The width and height of a PNG or PVR picture, from the beginning of its file. Pictures may have up to 4096
/// by 4096 pixels. Larger ones are refused before memory is allocated for them.
Result<Vec2> SizeOfPicture(std::string_view file);

}  // namespace engine
