#include "gameplay/levels/PackValidityData.h"

#include "core/data/Crc32Algorithm.h"
#include "core/serializer/Bytes.h"

namespace gameplay {

namespace {

constexpr std::size_t checksumSize = 4;

core::Version VersionOf(std::string_view file) {
    const std::int32_t number = core::ByteReader(file).Int32();
    return {number / 10000, number / 100 % 100, number % 100};
}

}  // namespace

PackValidityData SequenceValidityCheck(std::string_view file) {
    if (file.size() < LevelFileVersionSize || file.size() % sizeof(std::int32_t) != 0) return {};
    return {true, VersionOf(file)};
}

PackValidityData LevelsValidityCheck(std::string_view file) {
    if (file.size() < LevelFileVersionSize + checksumSize) return {};
    return {core::Crc32Algorithm::IsValidWithCrcAtEnd(file), VersionOf(file)};
}

std::string_view PackageIn(std::string_view levelPack) {
    if (levelPack.size() < LevelFileVersionSize + checksumSize) return {};
    return levelPack.substr(LevelFileVersionSize, levelPack.size() - LevelFileVersionSize - checksumSize);
}

}  // namespace gameplay
