#pragma once

#include "engine/base/EnumNames.h"
#include "engine/base/Result.h"
#include "platform/packed/HashValue.h"

#include <array>
#include <cstdint>
#include <istream>
#include <optional>
#include <string>
#include <string_view>

namespace platform {

// A package holds many small resources in one file: levels, the days of a month, an event's texts. All
// numbers have their lowest byte first:
//
//   the file's header   13 bytes
//   category headers     6 bytes each: hash of the name, count
//   resource headers    12 bytes each: hash of the name, offset, length
//   the resources       each at its offset from here; in a compressed package a gzip member of its own,
//                       and `length` is what it unpacks to

struct Constants {
    static constexpr std::uint16_t RpkResourceDefinition = 2020;
    static constexpr std::uint16_t RpkFormatVersion = 1000;
};

/// Readers take every other value for uncompressed.
enum class RPKDataType : std::uint8_t { Uncompressed = 1, Compressed = 2 };

struct RPKFileHeader {
    static constexpr std::uint32_t Size = 13;

    std::uint16_t ResourceDefinition = Constants::RpkResourceDefinition;
    std::uint16_t FormatVersion = Constants::RpkFormatVersion;
    RPKDataType DataType = RPKDataType::Uncompressed;
    std::uint32_t CategoriesCount = 0;
    std::uint32_t ResourcesCount = 0;

    static RPKFileHeader Read(std::string_view bytes);
    void AppendTo(std::string& bytes) const;
};

struct RPKHeaderBase {
    std::uint32_t HashName = 0;
};

struct RPKCategoryHeader : RPKHeaderBase {
    static constexpr std::uint32_t Size = 6;

    std::uint16_t Count = 0;

    static RPKCategoryHeader Read(std::string_view bytes);
    void AppendTo(std::string& bytes) const;
};

struct RPKResourceHeader : RPKHeaderBase {
    static constexpr std::uint32_t Size = 12;

    std::uint32_t Offset = 0;
    std::uint32_t Length = 0;

    static RPKResourceHeader Read(std::string_view bytes);
    void AppendTo(std::string& bytes) const;
};

/// What a resource is asked for by: its name, or the hash of it.
struct RpkKey {
    RpkKey(std::uint32_t hash) : Hash(hash) {}
    RpkKey(std::string_view name) : Hash(HashValue::Hash(name)), IsNameless(name.empty()) {}
    RpkKey(const std::string& name) : RpkKey(std::string_view(name)) {}
    RpkKey(const char* name) : RpkKey(std::string_view(name)) {}

    std::uint32_t Hash;
    bool IsNameless = false;
};

enum class RpkFailReason : std::uint8_t {
    None = 0,
    InvalidResourceName = 1,
    InvalidPackageName = 2,
    PackageNotFound = 3,
    PackageBytesAreNull = 4,
    PackageStreamIsNull = 5,
    ResourceNotFound = 254,
    Exception = 255,  // a text says more
};
constexpr auto Names(RpkFailReason) {
    using enum RpkFailReason;
    return std::array{
        engine::Named{None, "None"},
        engine::Named{InvalidResourceName, "InvalidResourceName"},
        engine::Named{InvalidPackageName, "InvalidPackageName"},
        engine::Named{PackageNotFound, "PackageNotFound"},
        engine::Named{PackageBytesAreNull, "PackageBytesAreNull"},
        engine::Named{PackageStreamIsNull, "PackageStreamIsNull"},
        engine::Named{ResourceNotFound, "ResourceNotFound"},
        engine::Named{Exception, "Exception"},
    };
}

/// Why a resource could not be had.
struct RpkFailMessage {
    RpkFailReason Reason = RpkFailReason::None;
    std::string Exception;

    /// For logs and reports; none when nothing failed.
    std::optional<std::string> GetAsStringMessage() const;
};

// ---- For the readers and the packer

std::uint64_t LengthOf(std::istream& package);
/// Fewer bytes than asked for when the data ends early. Only ask for what the package can hold.
std::string ReadBytes(std::istream& package, std::size_t count);
/// A resource that begins at this place of the package: fewer bytes than `length` when the data ends early.
/// Memory grows with the bytes that really come, whatever the headers claim.
engine::Result<std::string> ReadResource(
    std::istream& package, std::uint64_t at, std::uint32_t length, RPKDataType type);

}  // namespace platform
