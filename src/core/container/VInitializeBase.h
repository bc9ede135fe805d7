#pragma once

#include "core/container/TypeKey.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"

#include <stdexcept>
#include <vector>

namespace core {

/// A service that must be started, which may take time. Its container starts it when all its `Dependencies`
/// have started.
class IVInitialize {
public:
    // The types of the services that must start before this one: see `Service`.
    static std::vector<TypeKey> Dependencies() { return {}; }

    virtual ~IVInitialize() = default;
    virtual bool IsInitialized() const = 0;
    virtual void Initialize() = 0;

    engine::Event<IVInitialize&> Initialized;
};

/// A service whose `Unload` is called when its context ends, for example when the player leaves a scene.
class IVUnload {
public:
    virtual ~IVUnload() = default;
    virtual bool IsUnloaded() const = 0;
    virtual void Unload() = 0;
};

/// The base of the game's services. A derived class does its work in `OnInitialize` and calls
/// `SetInitialized` at the end, at once or later. If the work fails, the class never calls `SetInitialized`,
/// and services that need this one never start.
class VInitializeBase : public IVInitialize, public engine::Tracked {
public:
    bool IsInitialized() const final { return _state == InitState::Initialized; }
    void Initialize() final;  // only called by the container

protected:
    virtual void OnInitialize() = 0;
    void SetInitialized();

private:
    enum class InitState { None, Started, Initialized };
    InitState _state = InitState::None;
};

class VMultipleInitializationException : public std::logic_error {
public:
    using std::logic_error::logic_error;
};

}  // namespace core
