#pragma once

#include "engine/base/Result.h"

#include <cstddef>
#include <string>
#include <string_view>

namespace core {

class GZipUtils {
public:
    static constexpr std::size_t MaxUnpacked = 64 * 1024 * 1024;

    static std::string Compress(std::string_view bytes);
    /// Nothing gives nothing. Refuses damaged data, and data that would unpack to more than the limit:
    /// a few bytes from the network can hold gigabytes.
    static engine::Result<std::string> Decompress(std::string_view bytes, std::size_t limit = MaxUnpacked);
};

}  // namespace core
