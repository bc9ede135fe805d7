#pragma once

#include "core/container/ContextBase.h"
#include "engine/scene/Component.h"

namespace core {

/// The common base of contexts in the scene tree. See `ProjectContext`, `SceneContext` and
/// `ScriptableContext`.
class ComponentContextBase : public engine::Component {
public:
    bool IsInitialized() const { return InternalContext.IsInitialized(); }
    bool IsUnloaded() const { return InternalContext.IsUnloaded(); }

protected:
    /// Binds the context's services, which start after this function returns. The function may keep
    /// `services` to bind more later.
    virtual void InitContainer(ContextBase& services) = 0;

    /// Binds and starts the services, then the `ScriptableContext`s of the same node, in the order of the
    /// template.
    void Initialize();
    void Unload();
    /// Destroys all services, the last started first. So the services of each `ScriptableContext` go before
    /// the context's own.
    void Clear();

    ContextBase InternalContext;
};

}  // namespace core
