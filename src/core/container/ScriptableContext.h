#pragma once

#include "core/container/ContextBase.h"
#include "engine/scene/Component.h"

#include <vector>

namespace core {

/// A part of a context with settings of its own. It stands on the node of a project or scene context, which
/// starts it; see ScriptableContext.
class ScriptableContextBase : public engine::Component {
public:
    /// Waits for what it depends on, then binds its services and starts them.
    void Initialize();
    /// Also ends a wait that is still going on: nothing is bound after it.
    void Unload();
    void Clear() { _context.Clear(); }
    bool IsInitialized() const { return _state == InitState::Initialized; }

protected:
    explicit ScriptableContextBase(std::vector<TypeKey> dependencies)
        : _dependencies(std::move(dependencies)) {}
    /// The container may be kept to bind more services later.
    virtual void InitContainer(ContextBase& services) = 0;

private:
    enum class InitState { None, Started, Initialized, Unloaded };
    void FinishInitialization();

    std::vector<TypeKey> _dependencies;
    InitState _state = InitState::None;
    ContextBase _context;
};

/// Names the services that it needs before it can bind its own:
///   class WharfContext final : public core::ScriptableContext<platform::IConfigController,
///   platform::VNetwork>
template <class... Dependency>
class ScriptableContext : public ScriptableContextBase {
protected:
    ScriptableContext() : ScriptableContextBase({TypeKey::Of<Dependency>()...}) {}
};

}  // namespace core
