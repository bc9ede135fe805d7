#pragma once

#include <cstdint>
#include <string_view>

namespace platform {

/// Turns names into numbers. Packages find their resources by these numbers. Notifications and events find
/// their texts by them.
class HashValue {
public:
    /// Jenkins' lookup2 over the name's UTF-16 units. Existing packages depend on exactly this function.
    static std::uint32_t Hash(std::string_view name);
};

}  // namespace platform
