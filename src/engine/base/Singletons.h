#pragma once

#include <array>
#include <atomic>
#include <cstddef>
#include <memory>
#include <vector>

namespace engine {

/// All singletons of one running engine, found by their type. Each is made at its first use, which must be on
/// the main thread. They are destroyed in reverse order. `App` owns this object; short functions such as
/// `Log()` return the current singletons.
class Singletons {
public:
    Singletons();
    ~Singletons();
    Singletons(const Singletons&) = delete;
    Singletons& operator=(const Singletons&) = delete;

    static Singletons& Current();
    static bool Exist();

    template <class T>
    T& Get() {
        Slot& slot = _slots[IndexOf<T>()];
        if (void* object = slot.Object.load(std::memory_order_acquire)) return *static_cast<T*>(object);
        return Add(std::make_unique<T>());
    }
    /// Adds an object that exists already. Throws if there is a singleton of its type.
    template <class T>
    T& Add(std::unique_ptr<T> object) {
        T& added = *object;
        Put(IndexOf<T>(), object.release(), [](void* old) { delete static_cast<T*>(old); });
        return added;
    }
    template <class T>
    bool Has() const {
        return _slots[IndexOf<T>()].Object.load(std::memory_order_acquire) != nullptr;
    }
    /// Destroys all singletons, the youngest first. Their destructors may still use the older ones.
    void Clear();

private:
    struct Slot {
        std::atomic<void*> Object = nullptr;
        void (*Delete)(void*) = nullptr;
    };
    static std::size_t NextIndex();
    template <class T>
    static std::size_t IndexOf() {
        static const std::size_t index = NextIndex();
        return index;
    }
    void Put(std::size_t index, void* object, void (*remove)(void*));

    std::array<Slot, 256> _slots;
    std::vector<std::size_t> _order;
    Singletons* _previous = nullptr;
};

/// The only object of this type in the current engine.
template <class T>
T& Singleton() {
    return Singletons::Current().Get<T>();
}

}  // namespace engine
