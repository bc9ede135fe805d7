#pragma once

#include "engine/data/Fields.h"
#include "engine/net/Http.h"

#include <string>

namespace platform {

enum class StatusEnum { unpublished, published, draft, testing };
engine::AsWritten Names(StatusEnum);

/// The versions of resources that a build of the game gets. A test build can load files that aren't published
/// yet.
struct WharfBuild {
    void Fields(engine::Visitor& visit) { VISIT(Platform, Status); }
    std::string Platform = "android";
    StatusEnum Status = StatusEnum::published;
};

/// Facts about this build and device, from which the service chooses the right version of a resource.
engine::HttpHeaders WharfHeaders(const WharfBuild& build);

}  // namespace platform
