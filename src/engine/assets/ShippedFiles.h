#pragma once

#include "engine/base/Ref.h"
#include "engine/data/Files.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// Where a file of the game lies. None for what can be no asset's name.
std::optional<Path> ShippedFile(std::string_view name);

/// Reads a large file on a worker, then calls back. Who loads the asset next doesn't wait for the disk.
void ReadAhead(const std::string& name, const Tracked& owner, std::function<void()> next);
/// The bytes of the file that was read ahead last, if it is this one.
std::optional<std::string> TakeReadAhead(std::string_view name);

}  // namespace engine
