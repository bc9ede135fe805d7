#include "core/data/ApplicationUtils.h"

#include "engine/data/Paths.h"

namespace core {

namespace {

/// Beside the app's persistent folder: what can be downloaded again needs no backup.
engine::Path Resources() {
    return engine::Paths().Persistent.parent_path() / "QuellmoorData" / "resources";
}

}  // namespace

engine::Path ApplicationUtils::SaveDirectory() {
    return engine::Paths().Persistent / "save";
}
engine::Path ApplicationUtils::OpsSaveDirectory() {
    return SaveDirectory() / "ops";
}
engine::Path ApplicationUtils::GameResources() {
    return Resources() / "game";
}
engine::Path ApplicationUtils::OpsResources() {
    return Resources() / "ops";
}

}  // namespace core
