#pragma once

#include "engine/data/Files.h"
#include "platform/packed/RpkContentData.h"
#include "platform/packed/RpkFormat.h"

#include <span>
#include <string>
#include <vector>

namespace platform {

struct RpkResource {
    std::string Name;
    std::string Bytes;
};

/// A package of these resources. Fails when two names have one hash, or a package can't hold that much.
engine::Result<std::string> WritePackage(std::span<const RpkResource> resources,
    std::span<const RpkContentCategory> categories = {},
    RPKDataType type = RPKDataType::Compressed);

/// Makes packages of folders, on the machines where the game is made.
class RPKDataPacker {
public:
    /// Without the content file in it a package can't become files again.
    explicit RPKDataPacker(bool skipContentFile = false) : _skipContentFile(skipContentFile) {}

    /// Lists the folder's files in "rpk_content.json", which it writes into the folder.
    engine::Result<RpkContentData> CreateRpkDataContentFileData(const engine::Path& data) const;
    /// Writes that list, then the package.
    engine::Result<void> PackData(const engine::Path& data, const engine::Path& output) const;

private:
    const bool _skipContentFile;
};

}  // namespace platform
