#include "engine/base/Singletons.h"

#include <stdexcept>

namespace engine {

namespace {
std::atomic<Singletons*> current = nullptr;
}

Singletons::Singletons() : _previous(current.exchange(this)) {}

Singletons::~Singletons() {
    Clear();
    current = _previous;
}

Singletons& Singletons::Current() {
    if (Singletons* singletons = current) return *singletons;
    throw std::logic_error("there is no App");
}

bool Singletons::Exist() {
    return current != nullptr;
}

std::size_t Singletons::NextIndex() {
    static std::atomic<std::size_t> next = 0;
    return next++;
}

void Singletons::Put(std::size_t index, void* object, void (*remove)(void*)) {
    Slot& slot = _slots.at(index);
    if (slot.Object) {
        remove(object);
        throw std::logic_error("there is one already");
    }
    slot.Delete = remove;
    slot.Object.store(object, std::memory_order_release);
    _order.push_back(index);
}

void Singletons::Clear() {
    while (!_order.empty()) {
        Slot& slot = _slots[_order.back()];
        _order.pop_back();  // before the destructor, which may add another singleton to the list
        // The singleton can still be reached while its destructor runs.
        slot.Delete(slot.Object);
        slot.Object = nullptr;
    }
}

}  // namespace engine
