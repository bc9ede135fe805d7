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

/// What a look at a level file told. An unsound one may still have a version.
struct PackValidityData {
    bool IsValid = false;
    core::Version Version{0, 0, 0};
    bool IsWhole = false;  // in itself, whatever it goes with
};

/// Refuses a file that is larger than any level file.
engine::Result<std::string> ReadLevelFile(const engine::Path& file);

/// The numbers in an order file; none when it isn't one.
std::vector<std::int32_t> LevelsInOrder(std::string_view orderFile);

/// Whatever lies between version and checksum. Empty for a file that is too short.
std::string_view PackageIn(std::string_view packFile);

/// The levels of a pack by their numbers.
class LevelPack {
public:
    /// None when it holds no package. The checksum isn't looked at.
    static std::optional<LevelPack> Open(std::string_view packFile);
    /// A level with something to play.
    engine::Result<LevelData> Read(std::int32_t id);

private:
    LevelPack() = default;
    platform::RPKPackageParser _package;
};

/// Whether a player would get on with the two: most of the order's levels are in the pack and can be played.
/// Reads some of them, spread over the order.
bool GoTogether(std::span<const std::int32_t> order, LevelPack& pack);

// A version and a checksum say nothing of the content, so each file is tried together with the copies that
// there are of the other one: with one of them it must be playable. Without any it only has to be well
// formed. For workers, since it reads files.
PackValidityData SequenceValidityCheck(std::string_view file, std::span<const engine::Path> packs);
PackValidityData LevelsValidityCheck(std::string_view file, std::span<const engine::Path> orders);

}  // namespace gameplay
