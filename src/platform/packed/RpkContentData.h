#pragma once

#include "engine/data/Fields.h"

#include <cstdint>
#include <string>
#include <vector>

namespace platform {

struct RpkContentCategory {
    std::string Category;  // the folder's path in the packed folder; empty for that one itself
    std::int32_t Count = 0;

    static void Fields(RpkContentCategory& self, engine::Visitor& visit) {
        visit("category", self.Category);
        visit("count", self.Count);
    }
};

struct RpkContentResource {
    std::string Name;  // its hash finds the resource
    std::string Path;  // "/" and the file's path in the packed folder

    static void Fields(RpkContentResource& self, engine::Visitor& visit) {
        visit("name", self.Name);
        visit("path", self.Path);
    }
};

/// What a package was made of. It is packed, too, so that a package can become files again.
struct RpkContentData {
    static constexpr const char* FileName = "rpk_content.json";
    static constexpr const char* ResourceName = "rpk_content";

    std::string PackageName;
    bool Compress = true;
    std::vector<RpkContentCategory> Categories;
    std::vector<RpkContentResource> Resources;

    static void Fields(RpkContentData& self, engine::Visitor& visit) {
        visit("package_name", self.PackageName);
        visit("compress", self.Compress);
        visit("categories", self.Categories);
        visit("resources", self.Resources);
    }
};

}  // namespace platform
