#include "tools/levels/LevelPack.h"

#include "core/data/Crc32Algorithm.h"
#include "core/serializer/Records.h"
#include "platform/packed/RPKDataPacker.h"
#include "tools/levels/LevelOrder.h"

namespace tools {

engine::Result<std::string> WriteLevelPack(
    std::span<const gameplay::LevelData> levels, std::string_view version) {
    const auto number = ReadVersion(version);
    if (!number) return engine::Fail(number.Fault());
    std::vector<platform::RpkResource> resources;
    for (const gameplay::LevelData& level : levels) {
        auto bytes = core::WriteRecord(level);
        if (!bytes) return engine::Fail(bytes.Fault());
        resources.push_back({std::to_string(level.Id), std::move(*bytes)});
    }
    const auto package = platform::WritePackage(resources);
    if (!package) return engine::Fail(package.Fault());
    std::string file;
    core::AppendNumber(file, *number);
    file += *package;
    core::Crc32Algorithm::ComputeAndWriteToEnd(file);
    return file;
}

}  // namespace tools
