#pragma once

#include "engine/data/Fields.h"

#include <cstdint>
#include <string>
#include <vector>

namespace platform {

struct RpkContentCategory {
    std::string Category;  // the path in the packed folder; empty for that folder itself
    std::int32_t Count = 0;

    void Fields(engine::Visitor& visit) { VISIT(Category, Count); }
};

struct RpkContentResource {
    std::string Name;  // the name whose hash finds the resource
    std::string Path;  // "/" and the file's path in the packed folder

    void Fields(engine::Visitor& visit) { VISIT(Name, Path); }
};

/// The files from which a package was made. This list is packed, too, so that a package can be turned into
/// files again.
struct RpkContentData {
    static constexpr const char* FileName = "rpk_content.json";
    static constexpr const char* ResourceName = "rpk_content";

    std::string PackageName;
    bool Compress = true;
    std::vector<RpkContentCategory> Categories;
    std::vector<RpkContentResource> Resources;

    void Fields(engine::Visitor& visit) {
        visit("package_name", PackageName);
        VISIT(Compress, Categories, Resources);
    }
};

}  // namespace platform
