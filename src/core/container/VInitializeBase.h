#pragma once

#include "core/container/TypeKey.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"

#include <stdexcept>
#include <vector>

namespace core {

/// A service that has to be started and may take its time. The container that it is bound in starts it
/// once all its `Dependencies` have finished starting. Implementers are `engine::Tracked`.
class IVInitialize {
public:
    static std::vector<TypeKey> Dependencies() { return {}; }  // see Service

    virtual ~IVInitialize() = default;
    virtual bool IsInitialized() const = 0;
    virtual void Initialize() = 0;

    engine::Event<IVInitialize&> Initialized;
};

/// A service that wants to know when its context ends: a scene's services when the scene is left.
class IVUnload {
public:
    virtual ~IVUnload() = default;
    virtual bool IsUnloaded() const = 0;
    virtual void Unload() = 0;
};

/// The base of the game's services. A subclass does its work in `OnInitialize`, at once or later, and ends
/// it with `SetInitialized`. If the work fails it never says so, and those who depend on it never start.
class VInitializeBase : public IVInitialize, public engine::Tracked {
public:
    bool IsInitialized() const final { return _state == InitState::Initialized; }
    void Initialize() final;  // the container's call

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
