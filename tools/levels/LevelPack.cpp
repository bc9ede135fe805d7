#include "tools/levels/LevelPack.h"

#include "core/data/Crc32Algorithm.h"
#include "core/serializer/Records.h"
#include "engine/data/Files.h"
#include "platform/packed/RPKDataPacker.h"
#include "tools/Verbs.h"
#include "tools/levels/DayPacks.h"
#include "tools/levels/LevelFolder.h"

namespace tools {

namespace {

std::int32_t VersionOf(const LevelFolder& folder) {
    const std::filesystem::path file = folder.Path / "version";
    return OrStop(ReadVersion(OrStop(engine::Files().Read(file))), file.string() + ": ");
}

}  // namespace

engine::Result<std::int32_t> ReadVersion(std::string_view text) {
    int major = 0, minor = 0, patch = 0;
    char rest = 0;
    const bool isRead =
        std::sscanf(std::string(text).c_str(), "%d.%d.%d %c", &major, &minor, &patch, &rest) == 3;
    if (!isRead || major < 0 || major > 9999 || minor < 0 || minor > 99 || patch < 0 || patch > 99) {
        return engine::Fail("a version looks like 1.2.3, the last two below 100");
    }
    return major * 10000 + minor * 100 + patch;
}

engine::Result<std::string> WriteLevelPack(
    std::span<const gameplay::LevelData> levels, std::int32_t version) {
    std::vector<platform::RpkResource> resources;
    for (const gameplay::LevelData& level : levels) {
        auto bytes = core::WriteRecord(level);
        if (!bytes) return engine::Fail(bytes.Fault());
        resources.push_back({std::to_string(level.Id), std::move(*bytes)});
    }
    const auto package = platform::WritePackage(resources);
    if (!package) return engine::Fail(package.Fault());
    std::string pack;
    core::AppendNumber(pack, version);
    pack += *package;
    core::Crc32Algorithm::ComputeAndWriteToEnd(pack);
    return pack;
}

std::string WriteLevelOrder(std::span<const gameplay::LevelData> levels, std::int32_t version) {
    std::string order;
    core::AppendNumber(order, version);
    for (const gameplay::LevelData& level : levels) core::AppendNumber(order, level.Id);
    return order;
}

void MakePack(const LevelFolder& folder, const std::filesystem::path& to) {
    const auto levels = OrStop(folder.Read());
    const std::int32_t version = VersionOf(folder);
    if (folder.HasMonths) {
        OrStop(WriteDayPacks(levels, version, to));
    } else {
        OrStop(engine::Files().Write(to, OrStop(WriteLevelPack(levels, version))));
    }
}

void MakeOrder(const LevelFolder& folder, const std::filesystem::path& to) {
    OrStop(engine::Files().Write(to, WriteLevelOrder(OrStop(folder.Read()), VersionOf(folder))));
}

}  // namespace tools
