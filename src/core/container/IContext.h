#pragma once

#include "core/container/TypeKey.h"
#include "core/container/VInitializeBase.h"
#include "engine/base/Event.h"

#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <vector>

namespace core {

class ServiceWait;

/// Stops a wait for services. An empty one, or one whose callback has run, does nothing.
class ContextCallback {
public:
    ContextCallback() = default;
    explicit ContextCallback(const std::shared_ptr<ServiceWait>& wait) : _wait(wait) {}
    void Stop();

private:
    std::weak_ptr<ServiceWait> _wait;
};

/// How far a service must be before it is handed out.
enum class Until { Bound, Initialized };

/// A service as a context knows it.
struct BoundService {
    void* Object = nullptr;          // points to the type that was asked for
    IVInitialize* Starts = nullptr;  // none: ready as soon as it is bound

    explicit operator bool() const { return Object != nullptr; }
};

/// Who waits, for logs: a bound service, or a class that is built when its arguments are there.
struct Waiter {
    std::string Name;  // an unnamed one isn't reported when it waits long
    const IVInitialize* Service = nullptr;
    std::vector<TypeKey> WillBind;
};

/// Where services are found: one container, or the registry of all.
class IContext : public engine::Tracked {
public:
    ~IContext() override;

    /// The service bound under exactly that type. A lazy one is made by this call.
    virtual BoundService Find(TypeKey type) = 0;
    template <class T>
    T* GetInstance() {
        return static_cast<T*>(Find(TypeKey::Of<T>()).Object);
    }

    /// Calls back once, as soon as all these services are there; now, if they are. Not after the owner's end.
    ///   context.AddCallback<SoundManager>(*this, [this](SoundManager& sounds) { ... });
    template <class... T, class F>
    ContextCallback AddCallback(const engine::Tracked& owner, F callback, Until until = Until::Initialized) {
        return WaitFor({TypeKey::Of<T>()...}, until, owner, {}, [this, callback]() mutable {
            callback(*GetInstance<T>()...);
        });
    }
    ContextCallback WaitFor(std::vector<TypeKey> types,
        Until until,
        const engine::Tracked& owner,
        Waiter waiter,
        std::function<void()> done);
    void StopWaits(const engine::Tracked& owner);

    engine::Event<TypeKey> TypeBound;
    engine::Event<IVInitialize&> ObjectInitialized;

protected:
    std::vector<std::shared_ptr<ServiceWait>> Waits() const;  // those not over
    virtual void OnWaiting(ServiceWait&) {}                   // what it waits for isn't there yet

private:
    std::vector<std::shared_ptr<ServiceWait>> _waits;
};

/// All registered contexts as one: services may depend on those of other contexts.
IContext& AllContexts();

}  // namespace core
