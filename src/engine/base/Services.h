#pragma once

#include <array>
#include <atomic>
#include <cstddef>
#include <memory>
#include <vector>

namespace engine {

/// All state of one running engine, by type. A service is made at its first use and dies in reverse order.
/// `App` owns one; short functions such as `Log()` read the current one.
class Services {
public:
    Services();
    ~Services();
    Services(const Services&) = delete;
    Services& operator=(const Services&) = delete;

    static Services& Current();
    static bool Exist();

    template <class T>
    T& Get() {
        Slot& slot = _slots[IndexOf<T>()];
        if (void* service = slot.Service.load(std::memory_order_acquire)) return *static_cast<T*>(service);
        return Add(std::make_unique<T>());
    }
    /// Puts a ready-made service in place, before anybody asked for it.
    template <class T>
    T& Add(std::unique_ptr<T> service) {
        T& added = *service;
        Put(IndexOf<T>(), service.release(), [](void* old) { delete static_cast<T*>(old); });
        return added;
    }
    template <class T>
    bool Has() const {
        return _slots[IndexOf<T>()].Service.load(std::memory_order_acquire) != nullptr;
    }
    /// Ends all services, the youngest first. They may still use the older ones.
    void Clear();

private:
    struct Slot {
        std::atomic<void*> Service = nullptr;
        void (*Delete)(void*) = nullptr;
    };
    static std::size_t NextIndex();
    template <class T>
    static std::size_t IndexOf() {
        static const std::size_t index = NextIndex();
        return index;
    }
    void Put(std::size_t index, void* service, void (*remove)(void*));

    std::array<Slot, 256> _slots;
    std::vector<std::size_t> _order;
    Services* _previous = nullptr;
};

/// The current engine's service of that type.
template <class T>
T& Service() {
    return Services::Current().Get<T>();
}

}  // namespace engine
