#pragma once

#include "engine/base/Ref.h"
#include "engine/data/Files.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// The path of one of the game's own files. None if the name is no valid asset name.
std::optional<Path> ShippedFile(std::string_view name);

/// Reads a large file on another thread, then calls `next`. The asset can then be loaded without waiting for
/// the disk.
void ReadAhead(const std::string& name, const Tracked& owner, std::function<void()> next);
/// The bytes that `ReadAhead` read last, or none if they belong to another file. They can be taken only once.
std::optional<std::string> TakeReadAhead(std::string_view name);

}  // namespace engine
