#pragma once

#include "core/container/GlobalContext.h"

#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

namespace core {

/// The services that a constructor takes as references.
template <class... T>
struct Arguments {};

/// A container of services, one for each type. The order of binding doesn't matter: a service starts when all
/// services that it needs have started, in whichever container they are.
///
///   services.Bind(std::make_unique<GameMusic>());                            // owned by the container
///   services.Bind<IStore, DesktopStore>(std::make_unique<DesktopStore>());   // found by both types
///   services.Bind<InputLocker>(lockerOfTheScene);                            // not owned; must live longer
///   services.Bind<HapticController>(core::Arguments<UserProfileManager>());  // built after its argument
class ContextBase final : public engine::Tracked {
public:
    template <class T>
    using Maker = std::type_identity_t<std::function<std::unique_ptr<T>()>>;  // lambdas convert to it

    ~ContextBase() override { Clear(); }

    /// Binds an object under the given types, or else under its own. Throws if a type is bound twice.
    template <class... T, class U>
    U& Bind(std::unique_ptr<U> object) {
        return Bind<T...>(std::shared_ptr<U>(std::move(object)));
    }
    template <class... T, class U>
    U& Bind(std::shared_ptr<U> object) {
        if (!object) throw std::invalid_argument("obj");
        U& bound = *object;
        AddObject(Describe<T...>(bound), std::move(object));
        return bound;
    }
    template <class... T, class U>
    requires(std::is_base_of_v<T, U>&&...) U& Bind(U& object) {
        AddObject(Describe<T...>(object), nullptr);
        return object;
    }
    /// Binds a service of the first type, which is built when the arguments of its constructor are bound.
    /// Look-ups by the other types find it, too.
    template <class T, class... Others, class... A>
    void Bind(Arguments<A...>);
    /// Binds a service that is made when it is first looked up. If `make` returns none, the next look-up
    /// calls it again. `BindLazy<IStore, DesktopStore>()` makes a `DesktopStore`, which is found by both
    /// types.
    template <class T, class U = T>
    void BindLazy(Maker<U> make = [] { return std::make_unique<U>(); });

    /// The service that is bound here under exactly this type. Makes it if it is a lazy one.
    BoundService Find(TypeKey type);
    template <class T>
    T* GetInstance() {
        return static_cast<T*>(Find(TypeKey::Of<T>()).Object);
    }

    /// Starts all bound services. Services that are bound later start at once.
    void Initialize();
    bool IsInitialized() const { return _isInitialized; }

    /// The types under which services are bound here. A lazy service that was made is there twice.
    std::vector<TypeKey> GetBoundTypes() const;

    /// Calls `Unload` of the services and drops those that still wait. After this, nothing can be found or
    /// bound, but the objects exist until `Clear`.
    void Unload();
    bool IsUnloaded() const { return _isUnloaded; }
    /// Destroys the container's own objects, the last started first, because it may use all others.
    void Clear();
    /// Takes the objects of another container, to destroy them before its own.
    void TakeOver(ContextBase& other);

private:
    struct Startable {
        IVInitialize* Service;
        // The types of the services that this one needs. None if this one is bound through an interface,
        // which doesn't tell them.
        std::optional<std::vector<TypeKey>> Dependencies;
    };
    struct NewObject {
        std::vector<std::pair<TypeKey, void*>> Names;
        std::optional<Startable> Starts;
        IVUnload* Unloads = nullptr;
    };
    struct Lazy {
        TypeKey Type;
        std::function<void()> Make;
    };
    struct Owned {
        const IVInitialize* Service;
        std::shared_ptr<void> Object;
    };

    template <class... T, class U>
    static NewObject Describe(U& object);
    void AddObject(NewObject object, std::shared_ptr<void> owned);
    void AddLazy(const std::vector<TypeKey>& types, const std::function<void()>& make);
    BoundService FindBound(TypeKey type) const;
    bool IsLazy(TypeKey type) const;
    void Start(const Startable& starting);
    void StartNow(IVInitialize& service);

    std::vector<std::pair<TypeKey, BoundService>> _bound;
    std::vector<Lazy> _lazy;
    std::vector<Startable> _startables;  // each service once, even if it is bound under several types
    std::vector<IVUnload*> _unloads;
    std::vector<Owned> _owned;
    bool _isInitialized = false;
    bool _isUnloaded = false;
};

class VMultipleInstanceException : public std::logic_error {
public:
    using std::logic_error::logic_error;
};

template <class... T, class U>
ContextBase::NewObject ContextBase::Describe(U& object) {
    static_assert(!std::is_const_v<U>, "bind an own copy of a shared record: Assets().Copy<T>(name)");
    NewObject described;
    if constexpr (sizeof...(T) == 0) {
        described.Names = {{TypeKey::Of<U>(), &object}};
    } else {
        described.Names = {{TypeKey::Of<T>(), static_cast<T*>(&object)}...};
    }
    if constexpr (std::is_polymorphic_v<U>) {
        described.Unloads = dynamic_cast<IVUnload*>(&object);
        if (auto* service = dynamic_cast<IVInitialize*>(&object)) described.Starts = {service, std::nullopt};
    }
    if constexpr (std::is_base_of_v<IVInitialize, U>) {
        if (typeid(object) == typeid(U)) described.Starts->Dependencies = U::Dependencies();
    }
    return described;
}

template <class T, class... Others, class... A>
void ContextBase::Bind(Arguments<A...>) {
    Waiter waiter{
        std::string(TypeKey::Of<T>().FullName()), nullptr, {TypeKey::Of<T>(), TypeKey::Of<Others>()...}};
    AllContexts().WaitFor({TypeKey::Of<A>()...}, Readiness::Bound, *this, std::move(waiter), [this] {
        Bind<T, Others...>(std::make_unique<T>(*AllContexts().GetInstance<A>()...));
    });
}

template <class T, class U>
void ContextBase::BindLazy(Maker<U> make) {
    if (!make) throw std::invalid_argument("getInstance");
    std::vector<TypeKey> types{TypeKey::Of<T>()};
    if (!std::is_same_v<T, U>) types.push_back(TypeKey::Of<U>());
    AddLazy(types, [this, make = std::move(make)] {
        const std::shared_ptr<U> object = make();
        if (!object) return;
        if constexpr (std::is_same_v<T, U>) {
            AddObject(Describe<T>(*object), object);
        } else {
            AddObject(Describe<T, U>(*object), object);
        }
    });
}

}  // namespace core
