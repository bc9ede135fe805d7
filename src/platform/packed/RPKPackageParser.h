#pragma once

#include "engine/data/Files.h"
#include "platform/packed/RpkContentData.h"
#include "platform/packed/RpkFormat.h"

#include <cstddef>
#include <optional>
#include <string>
#include <vector>

namespace platform {

/// Reads the resources of a package, which it keeps in memory. If two resources have the same hash, the first
/// one is used.
class RPKPackageParser {
public:
    /// Reads a package from its file, or from its bytes. Call this once. After a failure, which is logged, no
    /// resource is found.
    engine::Result<void, RpkFailMessage> Initialize(const engine::Path& file);
    engine::Result<void, RpkFailMessage> Initialize(std::string bytes);

    /// The bytes of a resource, or the exact reason why it can't be read.
    engine::Result<std::string, RpkFailMessage> Read(const RpkKey& key) const;
    /// The bytes of a resource. None if there is no such resource, or if it is damaged.
    std::optional<std::string> ResourceBytes(const RpkKey& key) const;
    bool ContainsHash(std::uint32_t hash) const;
    // The headers of all resources, in the order of the package.
    const std::vector<RPKResourceHeader>& Resources() const { return _resources; }
    /// The number of resources in a category. -1 if there is no such category.
    int CategoryCount(std::uint32_t hash) const;

    /// The list of the files from which the package was made. None if the package doesn't contain it.
    std::optional<RpkContentData> FindContent() const;

    /// Writes the files from which the package was made. Stops at the first one that is missing or would be
    /// outside the folder. Files that are written already stay.
    engine::Result<void> UnpackByContentFile(const engine::Path& destination) const;
    /// Writes each resource to a file with its hash as name.
    engine::Result<void> UnpackByHashes(const engine::Path& destination) const;

private:
    RpkFailMessage ReadTables();

    std::string _package;
    RPKDataType _dataType = RPKDataType::Uncompressed;
    std::size_t _dataOffset = 0;  // the place of the first resource
    std::vector<RPKCategoryHeader> _categories;
    std::vector<RPKResourceHeader> _resources;
};

}  // namespace platform
