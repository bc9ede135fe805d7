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
enum class Readiness { Bound, Initialized };

/// A service as its container knows it.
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

/// All registered containers, searched in the order of their registration. The project's comes first. Here
/// services are found and waited for, whichever container binds them.
class GlobalContext final : public engine::Tracked {
public:
    void RegisterContext(ContextBase& context);
    bool UnregisterContext(ContextBase& context);  // whether it was registered
    bool IsContextRegistered(const ContextBase& context) const;

    /// The service bound under exactly that type. A lazy one is made by this call.
    BoundService Find(TypeKey type);
    template <class T>
    T* GetInstance() {
        return static_cast<T*>(Find(TypeKey::Of<T>()).Object);
    }

    /// Calls back once, as soon as all these services are there; now, if they are. Not after the owner's end.
    ///   core::AllContexts().AddCallback<LocalizationManager>(*this, [this](LocalizationManager& texts) { ...
    ///   });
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

    /// For containers: a service of that type was bound, or has finished starting.
    void OnChanged(TypeKey type);

    /// Which services haven't started, and what each still waits for: one line each, none when all run.
    /// With `since`, only those that have waited that many seconds.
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
