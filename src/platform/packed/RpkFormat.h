#pragma once

#include "engine/base/EnumNames.h"
#include "platform/packed/HashValue.h"

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace platform {

// A package holds many small resources in one file: levels, the days of a month, an event's texts. All
// numbers have their lowest byte first:
//
//   the file's header   13 bytes: definition, version, type of the data, numbers of categories and resources
//   category headers     6 bytes each: hash of the name, count
//   resource headers    12 bytes each: hash of the name, offset, length
//   the resources       each at its offset from here; in a compressed package a gzip member of its own,
//                       and `length` is what it unpacks to

struct Constants {
    static constexpr std::uint16_t RpkResourceDefinition = 2020;
    static constexpr std::uint16_t RpkFormatVersion = 1000;
};

/// Whether the resources of a package are compressed. Readers treat every other value as uncompressed.
enum class RPKDataType : std::uint8_t { Uncompressed = 1, Compressed = 2 };

struct RPKCategoryHeader {
    static constexpr std::uint32_t Size = 6;

    std::uint32_t HashName = 0;
    std::uint16_t Count = 0;
};

struct RPKResourceHeader {
    static constexpr std::uint32_t Size = 12;

    std::uint32_t HashName = 0;
    std::uint32_t Offset = 0;
    std::uint32_t Length = 0;
};

/// The key of a resource: its name, or the hash of its name.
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
    ResourceNotFound = 254,
    Exception = 255,  // the fault's text says what has happened
};
constexpr auto Names(RpkFailReason) {
    using enum RpkFailReason;
    return std::array{
        engine::Named{None, "None"},
        engine::Named{InvalidResourceName, "InvalidResourceName"},
        engine::Named{InvalidPackageName, "InvalidPackageName"},
        engine::Named{PackageNotFound, "PackageNotFound"},
        engine::Named{PackageBytesAreNull, "PackageBytesAreNull"},
        engine::Named{ResourceNotFound, "ResourceNotFound"},
        engine::Named{Exception, "Exception"},
    };
}

/// The reasons why a package or a resource can't be read.
struct RpkFailMessage {
    RpkFailReason Reason = RpkFailReason::None;
    std::string Exception;

    /// The reason as text, for logs and reports; none if nothing failed.
    std::optional<std::string> GetAsStringMessage() const {
        if (Reason == RpkFailReason::None) return std::nullopt;
        return Reason == RpkFailReason::Exception ? Exception : std::string(engine::NameOf(Reason));
    }
};

}  // namespace platform
