#include "gameplay/levels/LevelFiles.h"

#include "core/data/Crc32Algorithm.h"
#include "core/serializer/Bytes.h"
#include "core/serializer/Records.h"
#include "gameplay/board/ReleaseRules.h"

#include <algorithm>

namespace gameplay {

namespace {

constexpr std::size_t ChecksumSize = 4;
constexpr std::size_t MostLevels = 100'000;
constexpr std::size_t Samples = 50;

core::Version VersionOf(std::string_view file) {
    const std::int32_t number = core::ByteReader(file).Int32();
    return {number / 10000, number / 100 % 100, number % 100};
}

/// Whether `check` succeeds for at least one of the files that can be read. Also true if none of them can be
/// read.
template <class Check>
bool HoldsForOneOf(std::span<const engine::Path> files, Check check) {
    bool isAlone = true;
    for (const engine::Path& path : files) {
        const auto file = ReadLevelFile(path);
        if (!file) continue;
        isAlone = false;
        if (check(*file)) return true;
    }
    return isAlone;
}

}  // namespace

engine::Result<std::string> ReadLevelFile(const engine::Path& file) {
    const auto size = engine::Files().Size(file);
    if (!size) return engine::Fail(size.Fault());
    if (*size > LargestLevelFile) return engine::Fail("too large for a level file");
    return engine::Files().Read(file);
}

std::vector<std::int32_t> LevelsInOrder(std::string_view orderFile) {
    if (orderFile.size() % sizeof(std::int32_t) != 0) return {};
    if (orderFile.size() / sizeof(std::int32_t) > MostLevels) return {};
    std::vector<std::int32_t> ids;
    core::ByteReader in(orderFile);
    in.Int32();  // skips the version
    while (in.Left() > 0 && !in.Failed()) ids.push_back(in.Int32());
    return ids;
}

std::string_view PackageIn(std::string_view packFile) {
    if (packFile.size() < LevelFileVersionSize + ChecksumSize) return {};
    return packFile.substr(LevelFileVersionSize, packFile.size() - LevelFileVersionSize - ChecksumSize);
}

std::optional<LevelPack> LevelPack::Open(std::string_view packFile) {
    LevelPack pack;
    const bool isOpen = pack._package.Initialize(std::string(PackageIn(packFile))).Ok();
    if (!isOpen || pack._package.Resources().empty()) return std::nullopt;
    return pack;
}

engine::Result<LevelData> LevelPack::Read(std::int32_t id) {
    const auto bytes = _package.ResourceBytes(std::to_string(id));
    if (!bytes) return engine::Fail("missing");
    auto level = core::ReadRecord<LevelData>(*bytes);
    if (!level) return engine::Fail(level.Fault().Reason);
    if (ReleaseRules(*level).IsEmpty()) return engine::Fail("nothing to play");
    return std::move(*level);
}

bool GoTogether(std::span<const std::int32_t> order, LevelPack& pack) {
    const std::size_t count = std::min(order.size(), Samples);
    std::size_t found = 0;
    for (std::size_t i = 0; i < count; ++i) found += pack.Read(order[i * order.size() / count]).Ok();
    return count > 0 && 2 * found >= count;
}

PackValidityData SequenceValidityCheck(std::string_view file, std::span<const engine::Path> packs) {
    const std::vector<std::int32_t> order = LevelsInOrder(file);
    if (order.empty()) return {};
    const bool isPlayable = HoldsForOneOf(packs, [&](std::string_view packFile) {
        auto pack = LevelPack::Open(packFile);
        return pack && GoTogether(order, *pack);
    });
    return {isPlayable, VersionOf(file), true};
}

PackValidityData LevelsValidityCheck(std::string_view file, std::span<const engine::Path> orders) {
    if (PackageIn(file).empty()) return {};
    auto pack = LevelPack::Open(file);
    const bool isWhole = pack && core::Crc32Algorithm::IsValidWithCrcAtEnd(file);
    const bool isValid = isWhole && HoldsForOneOf(orders, [&](std::string_view orderFile) {
        return GoTogether(LevelsInOrder(orderFile), *pack);
    });
    return {isValid, VersionOf(file), isWhole};
}

}  // namespace gameplay
