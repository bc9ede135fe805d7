#include "tools/levels/LevelOrder.h"

#include "core/serializer/Bytes.h"

#include <cstdio>

namespace tools {

engine::Result<std::int32_t> ReadVersion(std::string_view text) {
    int major = 0, minor = 0, patch = 0;
    const bool isRead = std::sscanf(std::string(text).c_str(), "%d.%d.%d", &major, &minor, &patch) == 3;
    if (!isRead || major < 0 || major > 9999 || minor < 0 || minor > 99 || patch < 0 || patch > 99) {
        return engine::Fail("a version looks like 1.2.3, each part below 100");
    }
    return major * 10000 + minor * 100 + patch;
}

engine::Result<std::string> WriteLevelOrder(
    std::span<const gameplay::LevelData> levels, std::string_view version) {
    const auto number = ReadVersion(version);
    if (!number) return engine::Fail(number.Fault());
    std::string bytes;
    core::AppendNumber(bytes, *number);
    for (const gameplay::LevelData& level : levels) core::AppendNumber(bytes, level.Id);
    return bytes;
}

}  // namespace tools
