#pragma once

#include "engine/base/Result.h"
#include "engine/draw/Texture.h"

#include <memory>
#include <string_view>

namespace core {

/// A picture in the PVR container, version 3; its first row is the lowest one. It is sent packed to a
/// graphics card that knows its format. Else a worker unpacks it, and it is seen a little later. Only its
/// largest size is taken. Files from the network may be anything: every length is checked.
engine::Result<std::shared_ptr<const engine::Texture>> ReadPvr(std::string_view file);

}  // namespace core
