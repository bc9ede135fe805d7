#pragma once

#include "core/container/ContextBase.h"
#include "engine/scene/Component.h"

#include <vector>

namespace core {

/// The part of `ScriptableContext` that doesn't depend on its types. The fields of a derived class are
/// settings for the services that it binds.
class ScriptableContextBase : public engine::Component {
public:
    /// Waits for the services that this context needs, then binds and starts the context's own.
    void Initialize();
    /// Unloads the context's own services. A context that still waits will never bind them.
    void Unload();
    void Clear() { _context.Clear(); }
    void GiveServicesTo(ContextBase& owner) { owner.TakeOver(_context); }
    bool IsInitialized() const { return _state == InitState::Initialized; }

protected:
    explicit ScriptableContextBase(std::vector<TypeKey> dependencies)
        : _dependencies(std::move(dependencies)) {}
    /// Binds the context's own services. The function may keep `services` to bind more later.
    virtual void InitContainer(ContextBase& services) = 0;

private:
    enum class InitState { None, Started, Initialized, Unloaded };
    void FinishInitialization();

    std::vector<TypeKey> _dependencies;
    InitState _state = InitState::None;
    ContextBase _context;
};

/// Binds more services for a project or scene context. Its types are the services that must have started
/// before:
///   class WharfContext final : public core::ScriptableContext<IConfigController, VNetwork>
template <class... Dependency>
class ScriptableContext : public ScriptableContextBase {
protected:
    ScriptableContext() : ScriptableContextBase({TypeKey::Of<Dependency>()...}) {}
};

}  // namespace core
