#pragma once

#include "engine/data/Files.h"
#include "platform/packed/RpkContentData.h"
#include "platform/packed/RpkFormat.h"

#include <span>
#include <string>

namespace platform {

struct RpkResource {
    std::string Name;
    std::string Bytes;
};

/// Packs these resources. Fails if two names have the same hash, or if the resources are too many or too
/// large.
engine::Result<std::string> WritePackage(std::span<const RpkResource> resources,
    std::span<const RpkContentCategory> categories = {},
    RPKDataType type = RPKDataType::Compressed);

/// Packs folders, on the machines where the game is made.
class RPKDataPacker {
public:
    /// `skipContentFile` leaves out the list of the packed files. Without this list, the package can't be
    /// turned into files again.
    explicit RPKDataPacker(bool skipContentFile = false) : _skipContentFile(skipContentFile) {}

    /// Writes "rpk_content.json" into the folder, with a list of its files.
    engine::Result<RpkContentData> CreateRpkDataContentFileData(const engine::Path& data) const;
    /// Writes the list of the folder's files, then the package.
    engine::Result<void> PackData(const engine::Path& data, const engine::Path& output) const;

private:
    const bool _skipContentFile;
};

}  // namespace platform
