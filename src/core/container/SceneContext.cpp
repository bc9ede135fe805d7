#include "core/container/SceneContext.h"

#include "core/container/ProjectContext.h"

namespace core {

void SceneContext::OnCreate() {
    ProjectContext::RegisterContext(InternalContext);
    Initialize();
}

void SceneContext::OnDestroy() {
    Unload();
    ProjectContext::UnregisterContext(InternalContext);
}

}  // namespace core
