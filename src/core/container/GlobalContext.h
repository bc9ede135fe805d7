#pragma once

#include "core/container/TypeKey.h"
#include "core/container/VInitializeBase.h"
#include "engine/base/Ref.h"
#include "engine/run/Routine.h"

#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

namespace core {

class ContextBase;
struct ServiceWait;

/// A handle to stop waiting for services. It does nothing if it is empty or its callback has run.
class ContextCallback {
public:
    ContextCallback() = default;
    explicit ContextCallback(const std::shared_ptr<ServiceWait>& wait) : _wait(wait) {}
    void Stop();

private:
    std::weak_ptr<ServiceWait> _wait;
};

/// Whether a wait ends when a service is bound, or only when it has also started.
enum class Readiness { Bound, Initialized };

struct BoundService {
    void* Object = nullptr;          // has the type that was asked for
    IVInitialize* Starts = nullptr;  // none if the service needs no start

    explicit operator bool() const { return Object != nullptr; }
};

/// The service that waits, for logs. Either it is bound already, or it will be built when its arguments are
/// bound.
struct Waiter {
    std::string Name;  // if empty, a long wait isn't reported
    const IVInitialize* Service = nullptr;
    std::vector<TypeKey> WillBind;
};

/// Finds services in all registered containers, in the order in which these were registered. The container of
/// `ProjectContext` comes first.
class GlobalContext final : public engine::Tracked {
public:
    void RegisterContext(ContextBase& context);
    bool UnregisterContext(ContextBase& context);  // returns whether it was registered
    bool IsContextRegistered(const ContextBase& context) const;

    /// The service that is bound under exactly this type, in any container. Makes it if it is a lazy one.
    BoundService Find(TypeKey type);
    template <class T>
    T* GetInstance() {
        return static_cast<T*>(Find(TypeKey::Of<T>()).Object);
    }

    /// Tell of all services, in any container: of each type under which one is bound, and of each that has
    /// started. `GetBoundTypes` names those that were bound before.
    engine::Event<TypeKey> TypeBound;
    engine::Event<IVInitialize&> ObjectInitialized;
    std::vector<TypeKey> GetBoundTypes() const;

    /// Calls a function once, when all these services are ready, or at once if they are. Never calls it after
    /// the owner's end.
    ///   core::AllContexts().AddCallback<GameMusic>(*this, [this](GameMusic& music) { ... });
    template <class... T, class F>
    ContextCallback AddCallback(
        const engine::Tracked& owner, F callback, Readiness needed = Readiness::Initialized) {
        return WaitFor({TypeKey::Of<T>()...}, needed, owner, {}, [this, callback]() mutable {
            callback(*GetInstance<T>()...);
        });
    }
    ContextCallback WaitFor(std::vector<TypeKey> types,
        Readiness needed,
        const engine::Tracked& owner,
        Waiter waiter,
        std::function<void()> done);
    void StopWaits(const engine::Tracked& owner);

    /// Called by containers when a service of this type was bound or has started.
    void OnChanged(TypeKey type);

    /// Lists the services that haven't started and what each waits for, one per line. With `since`, lists
    /// only waits of at least that many seconds.
    std::string DescribeWaits(double since = 0);

private:
    using Waits = std::vector<std::shared_ptr<ServiceWait>>;

    Waits Waiting() const;
    std::vector<TypeKey> MissingOf(const ServiceWait& wait);
    void Check(ServiceWait& wait);
    const ServiceWait* WaitBehind(const Waits& waits, TypeKey missing);
    std::string FindCycle(const Waits& waits, std::vector<const ServiceWait*>& path);
    engine::Routine ReportLongWaits();

    std::vector<engine::Ref<ContextBase>> _contexts;
    Waits _waits;
    engine::RoutineHandle _report;
};

GlobalContext& AllContexts();

class VMultipleContextException : public std::logic_error {
public:
    using std::logic_error::logic_error;
};

}  // namespace core
