#pragma once

#include "engine/data/Files.h"
#include "platform/packed/RpkFormat.h"

#include <cstdint>
#include <istream>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace platform {

/// How a reader keeps one of a package's tables.
enum class RpkTable {
    Skipped,  // it finds nothing in it
    Listed,   // in file order: little work to open, a search looks at each
    Sorted,   // for many searches
};

/// Opens a package, reads its tables once and hands out resources until it is disposed. Of two resources
/// with one hash it gives the first. Its subclasses differ in what they keep. For one thread at a time.
class RpkPackageParserBase {
public:
    virtual ~RpkPackageParserBase() = default;

    /// Once. After a failure, which is logged, nothing is found.
    bool Initialize(const engine::Path& package);
    bool Initialize(std::string data);
    /// Closes the package.
    void Dispose() { _stream.reset(); }

    bool ContainsHash(std::uint32_t hash) const;
    /// None when there is no such resource, or it is damaged.
    std::optional<std::string> ResourceBytes(const RpkKey& key);
    /// -1 when there is no such category.
    int CategoryCount(std::uint32_t hash) const;

protected:
    struct Kind {
        RpkTable Resources = RpkTable::Skipped;
        RpkTable Categories = RpkTable::Skipped;
        bool AcceptsEmpty = false;  // also packages without resources
    };
    explicit RpkPackageParserBase(const Kind& kind) : _kind(kind) {}

    const std::vector<RPKResourceHeader>& Resources() const { return _resources; }

private:
    bool Open(std::unique_ptr<std::istream> stream, const std::string& name);
    bool ReadTables();
    template <class Header>
    bool ReadTable(std::uint32_t count, RpkTable kept, std::vector<Header>& headers);

    const Kind _kind;
    std::unique_ptr<std::istream> _stream;
    RPKDataType _dataType = RPKDataType::Uncompressed;
    std::uint64_t _dataOffset = 0;  // where the resources begin
    std::vector<RPKResourceHeader> _resources;
    std::vector<RPKCategoryHeader> _categories;
};

}  // namespace platform
