#include "core/container/ComponentContextBase.h"

#include "core/container/ScriptableContext.h"
#include "engine/scene/Node.h"

namespace core {

void ComponentContextBase::Initialize() {
    if (IsInitialized()) return;
    InitContainer(InternalContext);
    InternalContext.Initialize();
    for (ScriptableContextBase* context : GetNode().All<ScriptableContextBase>()) context->Initialize();
}

void ComponentContextBase::Unload() {
    const auto contexts = GetNode().All<ScriptableContextBase>();
    for (auto context = contexts.rbegin(); context != contexts.rend(); ++context) (*context)->Unload();
    InternalContext.Unload();
}

}  // namespace core
