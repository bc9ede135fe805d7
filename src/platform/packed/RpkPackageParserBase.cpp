#include "platform/packed/RpkPackageParserBase.h"

#include "engine/base/Log.h"

#include <algorithm>
#include <fstream>
#include <sstream>
#include <utility>

namespace platform {

namespace {

template <class Header>
const Header* Find(const std::vector<Header>& headers, RpkTable kept, std::uint32_t hash) {
    const auto at =
        kept == RpkTable::Sorted
            ? std::lower_bound(headers.begin(),
                  headers.end(),
                  hash,
                  [](const Header& header, std::uint32_t wanted) { return header.HashName < wanted; })
            : std::find_if(headers.begin(), headers.end(), [&](const Header& header) {
                  return header.HashName == hash;
              });
    return at != headers.end() && at->HashName == hash ? &*at : nullptr;
}

}  // namespace

bool RpkPackageParserBase::Initialize(const engine::Path& package) {
    return Open(std::make_unique<std::ifstream>(package, std::ios::binary), package.string());
}

bool RpkPackageParserBase::Initialize(std::string data) {
    return Open(std::make_unique<std::istringstream>(std::move(data)), "a package in memory");
}

bool RpkPackageParserBase::Open(std::unique_ptr<std::istream> stream, const std::string& name) {
    if (!*stream) {
        engine::Log().Error(name + ": can't be opened");
        return false;
    }
    _stream = std::move(stream);
    if (ReadTables()) return true;
    engine::Log().Error(name + ": is no package, or cut short");
    _resources.clear();
    _categories.clear();
    return false;
}

bool RpkPackageParserBase::ReadTables() {
    const std::string head = ReadBytes(*_stream, RPKFileHeader::Size);
    if (head.size() < RPKFileHeader::Size) return false;
    const RPKFileHeader header = RPKFileHeader::Read(head);
    if (header.ResourceDefinition != Constants::RpkResourceDefinition ||
        header.FormatVersion != Constants::RpkFormatVersion) {
        return false;
    }
    _dataType = header.DataType;
    if (header.ResourcesCount == 0 && !_kind.AcceptsEmpty) return false;
    if (!ReadTable(header.CategoriesCount, _kind.Categories, _categories)) return false;
    if (!ReadTable(header.ResourcesCount, _kind.Resources, _resources)) return false;
    _dataOffset = static_cast<std::uint64_t>(_stream->tellg());
    return true;
}

template <class Header>
bool RpkPackageParserBase::ReadTable(std::uint32_t count, RpkTable kept, std::vector<Header>& headers) {
    const auto start = static_cast<std::uint64_t>(_stream->tellg());
    const std::uint64_t size = std::uint64_t{count} * Header::Size;
    // Every package that was written has more behind its tables.
    const std::uint64_t least = _kind.AcceptsEmpty ? Header::Size : size;
    const std::uint64_t length = LengthOf(*_stream);
    if (start + least >= length || start + size > length) return false;
    if (kept == RpkTable::Skipped) {
        _stream->seekg(static_cast<std::streamoff>(start + size));
        return true;
    }
    const std::string table = ReadBytes(*_stream, size);
    headers.reserve(count);
    for (std::size_t at = 0; at + Header::Size <= table.size(); at += Header::Size) {
        headers.push_back(Header::Read(std::string_view(table).substr(at, Header::Size)));
    }
    if (kept == RpkTable::Sorted) {
        std::stable_sort(headers.begin(), headers.end(), [](const Header& a, const Header& b) {
            return a.HashName < b.HashName;
        });
    }
    return headers.size() == count;
}

bool RpkPackageParserBase::ContainsHash(std::uint32_t hash) const {
    return Find(_resources, _kind.Resources, hash) != nullptr;
}

int RpkPackageParserBase::CategoryCount(std::uint32_t hash) const {
    const auto* category = Find(_categories, _kind.Categories, hash);
    return category ? category->Count : -1;
}

std::optional<std::string> RpkPackageParserBase::ResourceBytes(const RpkKey& key) {
    const auto* header = Find(_resources, _kind.Resources, key.Hash);
    if (!header || !_stream) return std::nullopt;
    auto bytes = ReadResource(*_stream, _dataOffset + header->Offset, header->Length, _dataType);
    if (!bytes || bytes->size() != header->Length) return std::nullopt;
    return std::move(*bytes);
}

}  // namespace platform
