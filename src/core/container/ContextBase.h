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

/// The services that a constructor takes, as references.
template <class... T>
struct Arguments {};

/// The container: one service for each type. The order of binding doesn't matter: a service starts when those
/// it depends on have finished starting, wherever they are bound.
///
///   services.Bind(std::make_unique<GameMusic>());                            // owned by the container
///   services.Bind<IStore, DesktopStore>(std::make_unique<DesktopStore>());   // found under both types
///   services.Bind<InputLocker>(lockerOfTheScene);                            // lives elsewhere, and longer
///   services.Bind<HapticController>(core::Arguments<UserProfileManager>());  // built when that one is bound
class ContextBase final : public engine::Tracked {
public:
    ~ContextBase() override { Clear(); }

    /// Binds under the given types, without any under the object's own. A type bound twice throws.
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
    /// Builds the first type as soon as its arguments are bound; the others are further names for it.
    template <class T, class... Others, class... A>
    void Bind(Arguments<A...>);
    /// Made when it is first looked up. If nothing comes out, the next look-up tries again.
    template <class T>
    void BindLazy(std::function<std::unique_ptr<T>()> make = [] { return std::make_unique<T>(); });

    /// The service bound under exactly that type here. A lazy one is made by this call.
    BoundService Find(TypeKey type);
    template <class T>
    T* GetInstance() {
        return static_cast<T*>(Find(TypeKey::Of<T>()).Object);
    }

    /// Starts all that is bound. Whatever is bound later starts at once.
    void Initialize();
    bool IsInitialized() const { return _isInitialized; }

    /// Tells the services and forgets those that still wait. From here on nothing is found or bound; the
    /// objects stay readable until the container goes.
    void Unload();
    bool IsUnloaded() const { return _isUnloaded; }
    /// Destroys what the container owns, the last started first: it may use all the others.
    void Clear();

private:
    struct Startable {
        IVInitialize* Service;
        std::optional<std::vector<TypeKey>> Dependencies;  // unknown when bound through an interface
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
    void AddLazy(TypeKey type, std::function<void()> make);
    BoundService FindBound(TypeKey type) const;
    void Start(const Startable& starting);
    void StartNow(IVInitialize& service);

    std::vector<std::pair<TypeKey, BoundService>> _bound;
    std::vector<Lazy> _lazy;
    std::vector<Startable> _startables;  // each object once, under however many types it is bound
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

template <class T>
void ContextBase::BindLazy(std::function<std::unique_ptr<T>()> make) {
    if (!make) throw std::invalid_argument("getInstance");
    AddLazy(TypeKey::Of<T>(), [this, make = std::move(make)] {
        const std::shared_ptr<T> object = make();
        if (object) AddObject(Describe<T>(*object), object);
    });
}

}  // namespace core
