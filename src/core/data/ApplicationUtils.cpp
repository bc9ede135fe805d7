#include "core/data/ApplicationUtils.h"

#include "engine/data/Paths.h"

namespace core {

engine::Path ApplicationUtils::SaveDirectory() {
    return engine::Paths().Persistent / "save";
}
engine::Path ApplicationUtils::OpsSaveDirectory() {
    return SaveDirectory() / "ops";
}
engine::Path ApplicationUtils::Resources() {
    return engine::Paths().Persistent.parent_path() / "QuellmoorData" / "resources";
}
engine::Path ApplicationUtils::GameResources() {
    return Resources() / "game";
}
engine::Path ApplicationUtils::OpsResources() {
    return Resources() / "ops";
}

}  // namespace core
