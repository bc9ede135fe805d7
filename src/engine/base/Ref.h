#pragma once

#include <memory>
#include <stdexcept>
#include <type_traits>
#include <vector>

namespace engine {

class Life;

/// An object that keeps tweens, routines or the like for their owners. It is told when an owner's life ends.
class LifeWatcher {
public:
    virtual ~LifeWatcher() = default;
    virtual void OnLifeEnded(const Life& life) = 0;
};

/// The record of whether an object still exists. It outlives the object, so that handles and subscriptions
/// can ask.
class Life {
public:
    bool Lasts() const { return _lasts; }
    /// Adds a watcher, which is told when the object ends. A watcher that is added twice is told only once.
    void Watch(const std::shared_ptr<LifeWatcher>& watcher);
    void End();

private:
    bool _lasts = true;
    std::vector<std::weak_ptr<LifeWatcher>> _watchers;
};

/// Base of all objects that a `Ref` can point to, or that own subscriptions, tweens and routines.
class Tracked {
public:
    Tracked() : _life(std::make_shared<Life>()) {}
    virtual ~Tracked() { _life->End(); }
    Tracked(const Tracked&) = delete;
    Tracked& operator=(const Tracked&) = delete;

    const std::shared_ptr<Life>& GetLife() const { return _life; }
    /// Whether routines may run for this object. They may not for a component on an inactive node.
    virtual bool IsAwake() const { return true; }

protected:
    /// Ends this object for all others: their handles become empty, and all that it owned stops. Scene
    /// objects call this before their memory is freed.
    void EndLife() { _life->End(); }

private:
    std::shared_ptr<Life> _life;
};

/// Thrown when a destroyed object is used through its handle.
class GoneError : public std::logic_error {
public:
    GoneError() : std::logic_error("the object is gone") {}
};

/// A handle that becomes empty when its object is destroyed.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T& object) : _life(LifeOf(object)), _object(&object) {}
    Ref(T* object) {
        if (object) *this = Ref(*object);
    }
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other)
        : _life(other._life), _object(other._object) {}

    T* Get() const { return _life && _life->Lasts() ? _object : nullptr; }
    explicit operator bool() const { return Get() != nullptr; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (T* object = Get()) return *object;
        throw GoneError();
    }
    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

private:
    template <class>
    friend class Ref;

    // Interfaces such as `LayoutSource` aren't `Tracked` themselves, but the objects behind them are.
    static std::shared_ptr<Life> LifeOf(T& object) {
        if constexpr (std::is_base_of_v<Tracked, T>) {
            return object.GetLife();
        } else {
            return dynamic_cast<const Tracked&>(object).GetLife();
        }
    }

    std::shared_ptr<Life> _life;
    T* _object = nullptr;
};

/// Wraps a function so that it does nothing once its owner is gone: for answers that come late.
template <class F>
auto Guard(const Tracked& owner, F function) {
    return [life = owner.GetLife(), function = std::move(function)](auto&&... args) mutable {
        if (life->Lasts()) function(std::forward<decltype(args)>(args)...);
    };
}

}  // namespace engine
