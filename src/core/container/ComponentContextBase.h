#pragma once

#include "core/container/ContextBase.h"
#include "engine/scene/Component.h"

namespace core {

/// A context in the scene tree: see ProjectContext, SceneContext and ScriptableContext.
class ComponentContextBase : public engine::Component {
public:
    bool IsInitialized() const { return InternalContext.IsInitialized(); }
    bool IsUnloaded() const { return InternalContext.IsUnloaded(); }

protected:
    /// Binds the services. They start after it returned. The container may be kept to bind more of them
    /// later.
    virtual void InitContainer(ContextBase& services) = 0;

    /// Binds and starts the services, then the asset contexts on the same node in the order of the file.
    void Initialize();
    void Unload();
    /// Destroys all services: those of the asset contexts first, since they started last.
    void Clear();

    ContextBase InternalContext;
};

}  // namespace core
