#include "tools/levels/LevelPack.h"

#include "core/data/Crc32Algorithm.h"
#include "core/serializer/Records.h"
#include "engine/base/Format.h"
#include "gameplay/levels/LevelDataValidator.h"
#include "gameplay/levels/LevelFiles.h"
#include "platform/packed/RPKDataPacker.h"
#include "platform/packed/RPKPackageParser.h"
#include "tools/levels/LevelChecks.h"

#include <cstdio>

namespace tools {

namespace {

// A package has no names of its levels, only their hashes. So all possible numbers up to this one are tried.
constexpr int HighestNumber = 100'000;

}  // namespace

engine::Result<std::int32_t> ReadVersion(std::string_view text) {
    int major = 0, minor = 0, patch = 0;
    const bool isRead = std::sscanf(std::string(text).c_str(), "%d.%d.%d", &major, &minor, &patch) == 3;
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

std::vector<std::string> CheckLevelPack(std::string_view pack) {
    const std::string_view payload = gameplay::PackageIn(pack);
    if (payload.empty()) return {"too short for a level pack"};
    std::vector<std::string> faults;
    if (!core::Crc32Algorithm::IsValidWithCrcAtEnd(pack)) faults.push_back("the checksum is wrong");
    platform::RPKPackageParser package;
    if (!package.Initialize(std::string(payload))) {
        faults.push_back("no package between version and checksum");
        return faults;
    }
    if (package.Resources().empty()) faults.push_back("there are no levels in it");
    std::size_t known = 0;
    for (int id = 0; id < HighestNumber && known < package.Resources().size(); ++id) {
        const std::string name = std::to_string(id);
        if (!package.ContainsHash(platform::HashValue::Hash(name))) continue;
        ++known;
        const auto bytes = package.ResourceBytes(name);
        const auto level = core::ReadRecord<gameplay::LevelData>(bytes.value_or(""));
        for (const std::string& fault :
            level ? CheckLevel(*level) : gameplay::LevelDataValidator::Validate(nullptr)) {
            faults.push_back(engine::Format("level {0}: {1}", id, fault));
        }
    }
    if (known < package.Resources().size()) {
        faults.push_back(engine::Format("{0} resources aren't levels", package.Resources().size() - known));
    }
    return faults;
}

}  // namespace tools
