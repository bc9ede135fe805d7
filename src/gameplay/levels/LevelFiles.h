#pragma once

#include "core/data/Version.h"
#include "engine/data/Files.h"
#include "gameplay/records/LevelData.h"
#include "platform/packed/RPKPackageParser.h"

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

namespace gameplay {

// The main levels come in two files, which may ship with the game or come from a server. Both begin with
// their version as one number: 10203 is 1.2.3.
//   level order   the levels' numbers follow, four bytes each
//   level pack    a package with the levels by their numbers follows, and the CRC-32 of all before it
constexpr std::size_t LevelFileVersionSize = 4;
constexpr std::uint64_t LargestLevelFile = 16 * 1024 * 1024;

/// The result of checking a level file. Even a damaged file may have a version.
struct PackValidityData {
    bool IsValid = false;
    core::Version Version{0, 0, 0};
    bool IsWhole = false;  // the file isn't damaged, even if it fits no copy of the other level file
};

/// Reads a file. Fails if it is larger than any level file can be.
engine::Result<std::string> ReadLevelFile(const engine::Path& file);

/// The numbers in an order file; empty if the file is something else.
std::vector<std::int32_t> LevelsInOrder(std::string_view orderFile);

/// The package in a level pack's file: the bytes between version and checksum. Empty if the file is too
/// short.
std::string_view PackageIn(std::string_view packFile);

/// A pack of levels, found by their numbers.
class LevelPack {
public:
    /// Opens a pack; none if the file holds no package. The checksum isn't checked.
    static std::optional<LevelPack> Open(std::string_view packFile);
    /// A level, if the pack has it and there is something to play in it.
    engine::Result<LevelData> Read(std::int32_t id);

private:
    LevelPack() = default;
    platform::RPKPackageParser _package;
};

/// Whether order and pack fit each other: most levels of the order are in the pack and can be played. Reads
/// some of them, spread over the order.
bool GoTogether(std::span<const std::int32_t> order, LevelPack& pack);

// Version and checksum say nothing about the content. So each file is tried with every copy of the other one,
// and must be playable with one of them. If there is no copy, the file only has to be well formed. These
// functions read files, so they are called on worker threads.
PackValidityData SequenceValidityCheck(std::string_view file, std::span<const engine::Path> packs);
PackValidityData LevelsValidityCheck(std::string_view file, std::span<const engine::Path> orders);

}  // namespace gameplay
