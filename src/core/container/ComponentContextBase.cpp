#include "core/container/ComponentContextBase.h"

#include "core/container/ScriptableContext.h"
#include "engine/scene/Node.h"

#include <algorithm>
#include <vector>

namespace core {

namespace {
std::vector<ScriptableContextBase*> LastFirst(const engine::Node& node) {
    auto contexts = node.All<ScriptableContextBase>();
    std::ranges::reverse(contexts);
    return contexts;
}
}  // namespace

void ComponentContextBase::Initialize() {
    if (IsInitialized()) return;
    InitContainer(InternalContext);
    InternalContext.Initialize();
    for (ScriptableContextBase* context : GetNode().All<ScriptableContextBase>()) context->Initialize();
}

void ComponentContextBase::Unload() {
    for (ScriptableContextBase* context : LastFirst(GetNode())) context->Unload();
    InternalContext.Unload();
    // The services of a `ScriptableContext` may use those of this context until their end. But this component
    // is destroyed first.
    for (ScriptableContextBase* context : GetNode().All<ScriptableContextBase>())
        context->GiveServicesTo(InternalContext);
}

void ComponentContextBase::Clear() {
    for (ScriptableContextBase* context : LastFirst(GetNode())) context->Clear();
    InternalContext.Clear();
}

}  // namespace core
