#pragma once

#include "engine/data/Files.h"
#include "platform/packed/RpkContentData.h"
#include "platform/packed/RpkFormat.h"

#include <cstddef>
#include <optional>
#include <string>
#include <vector>

namespace platform {

/// Hands out the resources of a package, which it keeps in memory. Of two with one hash it gives the first.
class RPKPackageParser {
public:
    /// Once. After a failure, which is logged, nothing is found.
    engine::Result<void, RpkFailMessage> Initialize(const engine::Path& package);
    engine::Result<void, RpkFailMessage> Initialize(std::string package);

    /// The resource, or exactly why it can't be had.
    engine::Result<std::string, RpkFailMessage> Read(const RpkKey& key) const;
    /// None when there is no such resource, or it is damaged.
    std::optional<std::string> ResourceBytes(const RpkKey& key) const;
    bool ContainsHash(std::uint32_t hash) const;
    const std::vector<RPKResourceHeader>& Resources() const { return _resources; }  // in file order
    /// -1 when there is no such category.
    int CategoryCount(std::uint32_t hash) const;

    /// None when the package doesn't say what it was made of.
    std::optional<RpkContentData> FindContent() const;

    /// Writes the files that the package was made of. Stops at the first that is missing or would lie outside
    /// the folder; those before it stay.
    engine::Result<void> UnpackByContentFile(const engine::Path& destination) const;
    /// Writes each resource to a file that is named by its hash.
    engine::Result<void> UnpackByHashes(const engine::Path& destination) const;

private:
    RpkFailMessage ReadTables();

    std::string _package;
    RPKDataType _dataType = RPKDataType::Uncompressed;
    std::size_t _dataOffset = 0;  // where the resources begin
    std::vector<RPKCategoryHeader> _categories;
    std::vector<RPKResourceHeader> _resources;
};

}  // namespace platform
