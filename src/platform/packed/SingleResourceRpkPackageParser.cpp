#include "platform/packed/SingleResourceRpkPackageParser.h"

#include "engine/base/Format.h"

#include <algorithm>
#include <fstream>
#include <sstream>

namespace platform {

using engine::Format;

namespace {

constexpr std::uint32_t headersAtOnce = 85;  // about a kilobyte

RpkFailMessage Because(std::string text) {
    return {RpkFailReason::Exception, std::move(text)};
}

std::optional<RpkFailMessage> FaultOf(const RPKFileHeader& header) {
    const struct {
        const char* Name;
        int Has, Valid;
    } marks[] = {
        {"resource_definition", header.ResourceDefinition, Constants::RpkResourceDefinition},
        {"format_version", header.FormatVersion, Constants::RpkFormatVersion},
    };
    for (const auto& [name, has, valid] : marks) {
        if (has == valid) continue;
        return Because(Format(
            "provided stream is not a valid RPK file. header.{0}. has: {1}, valid: {2}", name, has, valid));
    }
    return std::nullopt;
}

/// The first header with that hash in the table that begins where the stream stands.
std::optional<RPKResourceHeader> FindHeader(std::istream& package, std::uint32_t count, std::uint32_t hash) {
    for (std::uint32_t left = count; left > 0;) {
        const std::uint32_t batch = std::min(left, headersAtOnce);
        const std::string bytes = ReadBytes(package, batch * RPKResourceHeader::Size);
        for (std::size_t at = 0; at + RPKResourceHeader::Size <= bytes.size();
             at += RPKResourceHeader::Size) {
            const auto header =
                RPKResourceHeader::Read(std::string_view(bytes).substr(at, RPKResourceHeader::Size));
            if (header.HashName == hash) return header;
        }
        left -= batch;
    }
    return std::nullopt;
}

engine::Result<std::string, RpkFailMessage> Take(std::istream& package, std::uint32_t hash) {
    const std::uint64_t length = LengthOf(package);
    if (length < RPKFileHeader::Size) {
        return Because("provided stream is too small to contain a valid header");
    }
    const std::string head = ReadBytes(package, RPKFileHeader::Size);
    if (head.size() != RPKFileHeader::Size) {
        return Because(Format("read bytes count not equals to required for header. read: {0}, req: {1}",
            head.size(),
            RPKFileHeader::Size));
    }
    const RPKFileHeader header = RPKFileHeader::Read(head);
    if (const auto fault = FaultOf(header)) return *fault;

    const std::uint64_t table = static_cast<std::uint64_t>(package.tellg()) +
                                std::uint64_t{header.CategoriesCount} * RPKCategoryHeader::Size;
    if (length < table) {
        return Because("provided stream is too small to contain declared categories count");
    }
    const std::uint64_t data = table + std::uint64_t{header.ResourcesCount} * RPKResourceHeader::Size;
    if (length < data) return Because("provided stream is too small to contain declared resources count");
    package.seekg(static_cast<std::streamoff>(table));
    const auto found = FindHeader(package, header.ResourcesCount, hash);
    if (!found) return RpkFailMessage{RpkFailReason::ResourceNotFound, {}};
    if (data + found->Offset >= length) {
        return Because("provided stream is too small to contain declared resource");
    }
    auto bytes = ReadResource(package, data + found->Offset, found->Length, header.DataType);
    if (!bytes) return Because(bytes.Fault());
    if (bytes->size() != found->Length) {
        return Because(Format("read bytes count not equals to required for resource. read: {0}, req: {1}",
            bytes->size(),
            found->Length));
    }
    return std::move(*bytes);
}

}  // namespace

using Parser = OptimizedSingleResourceRpkPackageParser;

engine::Result<std::string, RpkFailMessage> Parser::TryGetBytes(
    const engine::Path& package, const RpkKey& resource) {
    if (resource.IsNameless) return RpkFailMessage{RpkFailReason::InvalidResourceName, {}};
    if (package.empty()) return RpkFailMessage{RpkFailReason::InvalidPackageName, {}};
    if (!engine::Files().Exists(package)) return RpkFailMessage{RpkFailReason::PackageNotFound, {}};
    std::ifstream file(package, std::ios::binary);
    if (!file) return Because(package.string() + ": can't be opened");
    return Take(file, resource.Hash);
}

engine::Result<std::string, RpkFailMessage> Parser::TryGetBytes(
    std::istream* package, const RpkKey& resource) {
    if (resource.IsNameless) return RpkFailMessage{RpkFailReason::InvalidResourceName, {}};
    if (!package) return RpkFailMessage{RpkFailReason::PackageStreamIsNull, {}};
    return Take(*package, resource.Hash);
}

engine::Result<std::string, RpkFailMessage> Parser::TryGetBytesOf(std::string data, const RpkKey& resource) {
    if (resource.IsNameless) return RpkFailMessage{RpkFailReason::InvalidResourceName, {}};
    if (data.empty()) return RpkFailMessage{RpkFailReason::PackageBytesAreNull, {}};
    std::istringstream stream(std::move(data));
    return Take(stream, resource.Hash);
}

template <class Source>
bool SingleResourceRpkPackageParser::Take(Source source, const RpkKey& resource) {
    _resourceData.reset();
    SimpleRpkPackageParser package;
    if (!package.Initialize(std::move(source))) return false;
    if (!package.ContainsHash(resource.Hash)) return true;
    auto bytes = package.ResourceBytes(resource);
    if (!bytes || bytes->empty()) return false;
    _resourceData = std::move(bytes);
    return true;
}

template bool SingleResourceRpkPackageParser::Take(engine::Path, const RpkKey&);
template bool SingleResourceRpkPackageParser::Take(std::string, const RpkKey&);

}  // namespace platform
