#pragma once

#include "platform/packed/RpkContentData.h"
#include "platform/packed/RpkPackageParserBase.h"

namespace platform {

/// Keeps everything in file order, opens packages without resources, too, and can turn a package back into
/// files.
class RPKPackageParser : public RpkPackageParserBase {
public:
    RPKPackageParser()
        : RpkPackageParserBase(
              {.Resources = RpkTable::Listed, .Categories = RpkTable::Listed, .AcceptsEmpty = true}) {}

    using RpkPackageParserBase::Resources;
    /// None when the package doesn't say what it was made of.
    std::optional<RpkContentData> FindContent();

    /// Writes the files that the package was made of. Stops at the first that is missing or would lie outside
    /// the folder; those before it stay.
    engine::Result<void> UnpackByContentFile(const engine::Path& destination);
    /// Writes each resource to a file that is named by its hash.
    engine::Result<void> UnpackByHashes(const engine::Path& destination);
};

}  // namespace platform
