#include "platform/packed/RPKPackageParser.h"

#include "core/serializer/Bytes.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "engine/data/Zip.h"

#include <algorithm>

namespace platform {

namespace {

constexpr std::uint32_t MostUnpacked = 64 * 1024 * 1024;  // far more than any resource of the game

RpkFailMessage Because(std::string text) {
    return {RpkFailReason::Exception, std::move(text)};
}

template <class Header>
const Header* FindByHash(const std::vector<Header>& headers, std::uint32_t hash) {
    const auto at = std::ranges::find(headers, hash, &Header::HashName);
    return at == headers.end() ? nullptr : &*at;
}

}  // namespace

engine::Result<void, RpkFailMessage> RPKPackageParser::Initialize(const engine::Path& file) {
    auto bytes = engine::Files().Read(file);
    if (bytes) return Initialize(std::move(*bytes));
    engine::Log().Error("no package: " + bytes.Fault());
    if (file.empty()) return RpkFailMessage{RpkFailReason::InvalidPackageName, {}};
    if (!engine::Files().Exists(file)) return RpkFailMessage{RpkFailReason::PackageNotFound, {}};
    return Because(bytes.Fault());
}

engine::Result<void, RpkFailMessage> RPKPackageParser::Initialize(std::string bytes) {
    _package = std::move(bytes);
    const RpkFailMessage failure =
        _package.empty() ? RpkFailMessage{RpkFailReason::PackageBytesAreNull, {}} : ReadTables();
    if (failure.Reason == RpkFailReason::None) return {};
    engine::Log().Error("no package: " + *failure.GetAsStringMessage());
    _categories.clear();
    _resources.clear();
    return failure;
}

RpkFailMessage RPKPackageParser::ReadTables() {
    core::ByteReader in(_package);
    const int definition = in.UInt16(), version = in.UInt16();
    _dataType = in.Number<RPKDataType>();
    const std::uint64_t categories = in.UInt32(), resources = in.UInt32();
    if (in.Failed()) return Because("provided stream is too small to contain a valid header");

    const struct {
        const char* Name;
        int Has, Valid;
    } marks[] = {
        {"resource_definition", definition, Constants::RpkResourceDefinition},
        {"format_version", version, Constants::RpkFormatVersion},
    };
    for (const auto& [name, has, valid] : marks) {
        if (has == valid) continue;
        return Because(engine::Format(
            "provided stream is not a valid RPK file. header.{0}. has: {1}, valid: {2}", name, has, valid));
    }
    if (in.Left() < categories * RPKCategoryHeader::Size)
        return Because("provided stream is too small to contain declared categories count");
    _categories.resize(categories);
    for (RPKCategoryHeader& header : _categories) header = {in.UInt32(), in.UInt16()};
    if (in.Left() < resources * RPKResourceHeader::Size)
        return Because("provided stream is too small to contain declared resources count");
    _resources.resize(resources);
    for (RPKResourceHeader& header : _resources) header = {in.UInt32(), in.UInt32(), in.UInt32()};
    _dataOffset = in.Offset();
    return {};
}

engine::Result<std::string, RpkFailMessage> RPKPackageParser::Read(const RpkKey& key) const {
    if (key.IsNameless) return RpkFailMessage{RpkFailReason::InvalidResourceName, {}};
    const RPKResourceHeader* header = FindByHash(_resources, key.Hash);
    if (!header) return RpkFailMessage{RpkFailReason::ResourceNotFound, {}};

    const std::size_t start = _dataOffset + header->Offset;
    if (start > _package.size() || (start == _package.size() && header->Length > 0))
        return Because("provided stream is too small to contain declared resource");
    const std::string_view rest = std::string_view(_package).substr(start);
    auto bytes = _dataType == RPKDataType::Compressed
                     ? engine::GzipUnpack(rest, std::min(header->Length, MostUnpacked))
                     : engine::Result<std::string>(std::string(rest.substr(0, header->Length)));
    if (!bytes) return Because(bytes.Fault());
    if (bytes->size() != header->Length) {
        return Because(
            engine::Format("read bytes count not equals to required for resource. read: {0}, req: {1}",
                bytes->size(),
                header->Length));
    }
    return std::move(*bytes);
}

std::optional<std::string> RPKPackageParser::ResourceBytes(const RpkKey& key) const {
    auto bytes = Read(key);
    return bytes ? std::optional(std::move(*bytes)) : std::nullopt;
}

bool RPKPackageParser::ContainsHash(std::uint32_t hash) const {
    return FindByHash(_resources, hash) != nullptr;
}

int RPKPackageParser::CategoryCount(std::uint32_t hash) const {
    const RPKCategoryHeader* category = FindByHash(_categories, hash);
    return category ? category->Count : -1;
}

std::optional<RpkContentData> RPKPackageParser::FindContent() const {
    const auto read = [this](std::uint32_t hash) {
        return engine::FromJson<RpkContentData>(ResourceBytes(hash).value_or(""));
    };
    const std::uint32_t usual = HashValue::Hash(RpkContentData::ResourceName);
    if (ContainsHash(usual)) {
        auto content = read(usual);
        if (content) return std::move(*content);
        engine::Log().Error(engine::Format("{0}: {1}", RpkContentData::ResourceName, content.Fault()));
        return std::nullopt;
    }
    for (const RPKResourceHeader& header : Resources()) {
        if (auto content = read(header.HashName); content && !content->Resources.empty())
            return std::move(*content);
    }
    return std::nullopt;
}

engine::Result<void> RPKPackageParser::UnpackByContentFile(const engine::Path& destination) const {
    const auto content = FindContent();
    if (!content) return engine::Fail("the package doesn't say what it was made of");
    for (const RpkContentResource& resource : content->Resources) {
        const auto file = engine::FileStore::Inside(
            destination, std::string_view(resource.Path).substr(resource.Path.starts_with('/')));
        if (!file) return engine::Fail(engine::Format("'{0}' leads out of the folder", resource.Path));
        const auto bytes = ResourceBytes(resource.Name);
        if (!bytes) return engine::Fail(engine::Format("'{0}' is missing or damaged", resource.Name));
        if (const auto written = engine::Files().Write(*file, *bytes); !written) return written;
    }
    return {};
}

engine::Result<void> RPKPackageParser::UnpackByHashes(const engine::Path& destination) const {
    for (const RPKResourceHeader& header : Resources()) {
        const auto bytes = ResourceBytes(header.HashName);
        if (!bytes) return engine::Fail(engine::Format("{0} is damaged", header.HashName));
        const auto written = engine::Files().Write(destination / std::to_string(header.HashName), *bytes);
        if (!written) return written;
    }
    return {};
}

}  // namespace platform
