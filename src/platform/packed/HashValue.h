#pragma once

#include <cstdint>
#include <string_view>

namespace platform {

/// Turns names into numbers: packages know their resources by them, notifications and events their texts.
class HashValue {
public:
    /// Jenkins' lookup2 over the name's UTF-16 units. Packages that are out in the world depend on it.
    static std::uint32_t Hash(std::string_view name);
};

}  // namespace platform
